#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "collection/CollectionItemStrip.h"
#include "main/GameTest.h"
#include "online/clients/StaticData.h"
#include "platform/drawing/Image.h"
#include "platform/scene/Tweens.h"
#include "player/CollectionItems.h"
#include "ui/CharacterAvatar.h"
#include "ui/CharacterDisplay.h"
#include "ui/CharacterSocialAvatar.h"
#include "ui/PowerPlayIcon.h"

namespace bingo {

using enum CharacterState;
using Facing = CharacterAvatar::Facing;
using testing::ElementsAre;
using testing::HasSubstr;

// The characters as they ship, and the widgets that show them.
class CharacterLookTest : public GameTest {
  protected:
    CharacterLookTest() { Start(); }

    template <class T>
    T& Make(const char* pool) {
        return *BingoService::Pool->SetClone(pool, Game->Stage().Root)->FindBelow<T>();
    }
    static bool IsSprite(const std::string& name) {
        return bool(BingoService::ResourcePool->Load("art/" + name));
    }
};

TEST_F(CharacterLookTest, EveryCharacterAndItemIsComplete) {
    using Emotion = CharacterAvatarMaster::Emotion;
    using Pose = CharacterDisplayMaster::Pose;
    const CollectionItems& characters = *BingoService::CollectionItems;
    const ServiceArt& art = *BingoService::Art;
    const auto& faces = Make<CharacterAvatarMaster>("CharacterAvatarMaster");
    const auto& figures = Make<CharacterDisplayMaster>("CharacterDisplayMaster");
    auto& icon = Make<PowerPlayIcon>("TeamAvatar");

    std::vector<std::string> keys;
    std::int64_t nextId = BnItemDefIdOffset::CHARACTER_OFFSET;
    for (const ItemDefDto& character : characters.GetCharacterList()) {
        const std::int64_t id = character.id;
        SCOPED_TRACE("character " + std::to_string(id));
        EXPECT_EQ(id, nextId++);
        EXPECT_TRUE(faces.GetCharacterAvatarParts(id, Emotion::Happy)) << "has no happy face";
        EXPECT_TRUE(faces.GetCharacterAvatarParts(id, Emotion::Sad)) << "has no sad face";
        EXPECT_TRUE(figures.FindFigure(id, Pose::Default)) << "has no figure";
        EXPECT_TRUE(figures.FindFigure(id, Pose::Happy)) << "has no happy figure";
        EXPECT_TRUE(IsSprite(art.GetSpriteNameByItemDefId(id))) << "has no sprite";
        for (const char* const context : {"CC_IR_", "CC_TR_"})
            EXPECT_TRUE(art.HasColorById(context + std::to_string(id))) << "has no colour " << context;
        icon.ShowCharacter(id);
        EXPECT_TRUE(IsSprite(icon.Image)) << "has no picture of a power play";
        EXPECT_GT(BingoService::Data->GetRoomRewardRoom(id), 0) << "is found in no room";
        for (const char* const prefix : {"BN_CN_", "BN_CI_", "BN_CBN_", "BN_CBI_"})
            keys.push_back(prefix + std::to_string(id));
        keys.push_back(characters.GetCharacterPowerPlayDescriptionKey(id));

        const CollectionItems::Ids& items = *characters.GetCollectionItemsForCharacter(id);
        EXPECT_GE(items.size(), 2U) << "needs fewer than two items for its rescue";
        EXPECT_LE(std::ssize(items), CollectionItemStrip::CollectionItemMax);
        for (const std::int64_t item : items) {
            SCOPED_TRACE("item " + std::to_string(item));
            EXPECT_TRUE(IsSprite(art.GetSpriteNameByItemDefId(item))) << "has no sprite";
            EXPECT_GT(BingoService::Data->GetRoomRewardRoom(item), 0) << "is won in no room";
            EXPECT_GT(characters.GetPurchaseItemTxIdForItemDef(item), 0) << "can't be bought";
            for (const char* const prefix : {"BN_IN_", "BN_II_"})
                keys.push_back(prefix + std::to_string(item));
        }
    }
    for (const std::string& key : keys)
        EXPECT_TRUE(BingoService::Localization->Has(key)) << "There is no text " << key;
    for (const auto& [id, path] : CharacterSocialAvatar::CharacterIdToFillTextureId)
        EXPECT_TRUE(BingoService::ResourcePool->Load<ImageAsset>(path)) << "There is no picture " << path;
}

TEST_F(CharacterLookTest, PortraitShowsTheCharactersState) {
    auto& avatar = Make<CharacterAvatar>("CharacterAvatar");
    const Sprite& face = *avatar.Parts->ImageParts.front();
    const std::tuple<CharacterState, const char*, Shade, Facing> cases[] = {
        {Lost, "badger-sad", Shade::Silhouette, Facing::Left},
        {Rescued, "badger-happy", Shade::Colour, Facing::Left},
        {Found, "badger-sad", Shade::Grey, Facing::Right}};
    for (const auto& [state, image, shade, facing] : cases) {
        CharacterAvatarTools::SetContextInfo(3001, state, avatar, facing, 50);
        EXPECT_EQ(face.Image, image);
        EXPECT_EQ(face.Shade, shade);
        EXPECT_EQ(face.Depth, 50);
        EXPECT_EQ(avatar.Parts->Object().Scale.X, facing == Facing::Left ? -1 : 1);
        EXPECT_FALSE(avatar.Parts->ImageParts.back()->IsEnabled());
    }
}

TEST_F(CharacterLookTest, OnlyRescuedFiguresMove) {
    auto& figure = Make<CharacterDisplayMaster>("CharacterDisplayMaster");
    const auto look = [&] {
        PlayFor(0.3);
        std::vector<std::string> seen;
        for (const Sprite* part : figure.Object().FindAllBelow<Sprite>())
            if (part->Object().IsActive())
                seen.push_back(part->Image + (part->Tint == Colour() ? "" : ", dark") +
                               (part->Object().Scale == Vector2{1, 1} ? "" : ", moving"));
        return seen;
    };
    CharacterDisplayTools::SetContextInfo(3004, Lost, figure);
    EXPECT_THAT(look(), ElementsAre("figure-rabbit-happy, dark"));
    CharacterDisplayTools::SetContext(3004, Rescued, figure);
    EXPECT_THAT(look(), ElementsAre("figure-rabbit-happy, moving"));
    CharacterDisplayTools::SetContext(3005, Found, figure);
    EXPECT_THAT(look(), ElementsAre("figure-hedgehog-sad, dark"));
    CharacterDisplayTools::SetContextInfo(3004, Rescued, figure);
    EXPECT_THAT(look(), ElementsAre("figure-rabbit-happy"));
}

TEST_F(CharacterLookTest, UndrawnCharactersGetAPlainShape) {
    auto& avatar = Make<CharacterAvatar>("CharacterAvatar");
    auto& figure = Make<CharacterDisplayMaster>("CharacterDisplayMaster");
    for (const std::int64_t id : {3000, 3999}) {
        CharacterAvatarTools::SetContextInfo(id, Rescued, avatar, Facing::Right);
        CharacterDisplayTools::SetContext(id, Rescued, figure);
    }
    EXPECT_EQ(avatar.Parts->ImageParts.front()->Image, "stamp-paw");
    EXPECT_EQ(figure.Displayed, figure.Plain);
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("3999"), HasSubstr("3999")));
}

}  // namespace bingo
