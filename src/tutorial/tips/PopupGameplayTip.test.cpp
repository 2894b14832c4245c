#include "tutorial/tips/PopupGameplayTip.h"

#include "match/popup/PopupTest.h"
#include "online/records/BnStaticRows.h"

namespace bingo {

// Returns what the popup shows: a sign per square of the card, column by column, or its pictures.
static std::string WhatIsSeen(const PopupGameplayTip& popup) {
    std::string shown;
    if (popup.Picture->Object().IsActive())
        shown = popup.Picture->Image;
    if (popup.characterAvatar->Object().IsActive())
        shown += popup.characterAvatar->Parts->ImageParts.front()->Image;
    if (popup.panelItemDetail->IsActive())
        shown += " " + popup.labelItemsCollected->Caption;
    if (popup.PanelCard->IsActive())
        for (const auto* square : popup.PanelCard->FindAllBelow<BingoSquareDisplay>()) {
            const bool isPattern = square->Object().Find<Sprite>()->Image == square->ImagePattern;
            shown += !square->Blocker->Image.empty()      ? 'b'
                     : square->Daub->Object().IsActive()  ? 'd'
                     : isPattern                          ? 'p'
                     : square->Label->Object().IsActive() ? '.'
                                                          : '*';
        }
    return shown;
}

TEST_F(PopupTest, EachKindOfTipHasItsPicture) {
    List<std::int32_t> corners(std::vector<std::int32_t>(25, 0));
    corners.front() = corners.back() = 1;
    const std::pair<GameplayTipDisplay, const char*> cases[] = {
        {{.Type = GameplayTipType::GamePlayRandom, .Pattern = {4, 8}}, "....d...d...*............"},
        {{.Type = GameplayTipType::GamePlayRandom, .DisplayIcon = "treat"}, "treat"},
        {{.Type = GameplayTipType::GamePlayRandom}, ""},
        {{.Type = GameplayTipType::ObjectivePattern, .Pattern = {0, 1}}, "pp..........*............"},
        {{.Type = GameplayTipType::Blocker, .BlockerType = 1, .Pattern = corners},
         "b...........*...........b"},
        {{.Type = GameplayTipType::UnlockCharacter, .ItemDefId = 3000}, "panda-sad"},
        {{.Type = GameplayTipType::CollectionItem,
          .ItemDefId = 4000,
          .CharacterId = 3000,
          .ItemCount = 1,
          .ItemTotal = 2},
         "panda-sad 1/2"},
        {{.Type = GameplayTipType::CollectionItem, .Pattern = {4}}, ""},
        {{.Type = GameplayTipType::Blocker, .Pattern = corners}, ""},
        {{.Type = GameplayTipType::ObjectivePattern, .Pattern = {7, 26, 99}}, ""},
        {{.Type = GameplayTipType::ObjectiveBingos, .Pattern = {-1}}, ""},
        {{.Type = "Unheard", .Pattern = {4}, .DisplayIcon = "treat"}, ""},
    };
    PopupGameplayTip& popup = BingoPopup::Show<PopupGameplayTip>();
    for (const auto& [tip, expected] : cases) {
        popup.ShowTip(tip);
        EXPECT_EQ(WhatIsSeen(popup), expected);
    }
}

}  // namespace bingo
