#include "ui/HudButtons.h"

#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/scene/ServiceArt.h"
#include "collection/CollectionDisplayController.h"
#include "main/GameTest.h"
#include "online/clients/StaticData.h"
#include "online/records/BnCommon.h"
#include "player/InventoryTools.h"
#include "server/AllServices.h"
#include "server/Services.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"

namespace bingo {

using HudButtonTest = GameTest;

TEST_F(HudButtonTest, LockedButtonNamesTheRoomThatUnlocksIt) {
    Start();
    SceneObject& button = Find("ButtonWheel");
    int openCount = 0;
    const auto count = [&] { ++openCount; };
    button.Find<HudButtonGate>()->Opened.Add(&count);
    EXPECT_EQ(button.Find<Sprite>()->Shade, Shade::Grey);
    ASSERT_TRUE(TapOn("ButtonWheel"));
    PlayFor(2.8);
    EXPECT_TRUE(Shows("Win level 6"));
    PlayFor(0.4);
    EXPECT_FALSE(Shows("Win level 6"));
    EXPECT_EQ(openCount, 0);

    Give({{BnItemDefId::AccessWheel, 1}});
    EXPECT_EQ(button.Find<Sprite>()->Shade, Shade::Colour);
    EXPECT_EQ(Find("ButtonCollection").Find<Sprite>()->Shade, Shade::Grey);
    ASSERT_TRUE(TapOn("ButtonWheel"));
    EXPECT_EQ(openCount, 1);
    EXPECT_FALSE(Shows("Win level 6"));
}

// The texts name the room that grants each item, which the game itself doesn't know.
TEST_F(HudButtonTest, UnlockTextsNameTheRightRooms) {
    Start();
    std::set<std::int64_t> locked;
    for (const ItemDefDto& item :
         BingoService::InventoryTools->GetAllItemDefsWithTag(BnItemDefTag::Progress)) {
        locked.insert(item.id);
        for (const char* const prefix : {"BN_ItemDef_", "BN_UAT_", "BN_UAS_"})
            EXPECT_TRUE(BingoService::Localization->Has(prefix + std::to_string(item.id)))
                << prefix << item.id;
        EXPECT_NE(BingoService::Art->GetSpriteNameByItemDefId(item.id), "") << item.id;
    }
    ASSERT_GE(locked.size(), 4u);
    for (int roomId = 1; roomId <= BingoService::Data->GetRoomIdMax() && !locked.empty(); ++roomId) {
        Server().Db.Transact([&] { WinRoomsUpTo(Server(), UserId(), roomId); });
        std::erase_if(locked, [&](std::int64_t itemDefId) {
            if (Stored(itemDefId) == 0)
                return false;
            EXPECT_THAT(BingoService::Localization->Get(fmt::format("BN_UAC_{}", itemDefId)),
                        testing::HasSubstr(fmt::format(" {} ", roomId)));
            return true;
        });
    }
    EXPECT_THAT(locked, testing::IsEmpty());
}

TEST_F(HudButtonTest, UnlockedCollectionOpensAtOnce) {
    Start({.Progress = 9});
    for (const std::int64_t item : {BnItemDefId::AccessWheel, BnItemDefId::AccessProfile}) {
        BingoPopup::Show<PopupUnlockAccess>([item](PopupUnlockAccess& popup) { popup.Init(item); });
        ASSERT_TRUE(TapOn("ButtonContinue"));
        PlayFor(2);
        EXPECT_EQ(Top<CollectionDisplayController>() != nullptr, item == BnItemDefId::AccessProfile);
    }
}

TEST_F(HudButtonTest, EachCurrencyOpensItsShelf) {
    Start();
    for (const auto& [button, shelf] :
         {std::pair("diamondStoreButton", StoreGroup::Diamonds), {"treatsStoreButton", StoreGroup::Treats}}) {
        ASSERT_TRUE(TapOn(button) && WaitFor<PopupStore>());
        EXPECT_EQ(Top<PopupStore>()->ActiveGroup(), shelf);
        PressBack();
    }
}

TEST_F(HudButtonTest, ButtonOpensThePopupOfItsPool) {
    Start();
    SceneObject& button = Find("PlaceMailbox").AddChild("Opener");
    button.Add<Button>().Size = {88, 88};
    button.Add<BtnOpenPopup>().PoolKey = "PopupUnlockAccess";
    ASSERT_TRUE(TapOn("Opener"));
    EXPECT_TRUE(WaitFor<PopupUnlockAccess>());
}

}  // namespace bingo
