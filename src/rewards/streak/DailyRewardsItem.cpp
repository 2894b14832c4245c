#include "rewards/streak/DailyRewardsItem.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "online/records/BnCommon.h"
#include "platform/scene/ClipPlayer.h"

namespace bingo {

FIELDS(DailyRewardsItem, labelDay, labelItemQuantity, ImageBackground, ImageCard, ImageIcon, ImageClaimed,
       ImageRays, ImageGiftBox, NewRewardScale)

void DailyRewardsItem::ApplyState(const StreakDay& state, float width) {
    static constexpr const char* Lines[] = {"UI_dailyreward_start", "UI_dailyreward_middle",
                                            "UI_dailyreward_end"};
    _state = state;
    labelDay->Caption =
        BingoService::Localization->Get("Popup_DailyRewards_Day") + " " + std::to_string(state.Day);
    state.Reward.Show(*labelItemQuantity, *ImageIcon);
    ImageBackground->Image = Lines[int(state.SegmentType)];
    ImageBackground->Size.X = width;
    ImageClaimed->Object().Rotation = float(state.Day % 40 * 17 % 40 - 20);  // tilts each stamp differently

    const float scale = state.IsNewReward ? NewRewardScale : 1;
    ImageCard->Object().Parent()->Scale = {scale, scale};
    SetClaimed(state.IsClaimed);
}

void DailyRewardsItem::SetClaimed(bool isClaimed) {
    _state.IsClaimed = isClaimed;
    const bool isNew = _state.IsNewReward, isWrapped = !isClaimed && _state.IsRewardHidden;
    labelItemQuantity->Object().SetActive(!isClaimed || isNew);
    ImageClaimed->Object().SetActive(isClaimed && !isNew);
    ImageIcon->Object().SetActive(isClaimed ? isNew : !isWrapped);
    ImageRays->Object().SetActive(isWrapped);
    ImageGiftBox->Object().SetActive(isWrapped);

    // Future days are grey.
    const ServiceArt& art = *BingoService::Art;
    const bool isReached = isClaimed || isNew;
    ImageCard->Image = isNew ? "day-today" : isClaimed ? "day-claimed" : "day-future";
    ImageIcon->Shade = ImageGiftBox->Shade = isReached ? art.ShaderColour : art.ShaderGreyscale;
    labelDay->Tint = isReached ? Colour() : ServiceArt::ToGreyscale(art.Secondary.at(3));
    labelItemQuantity->Object().Alpha = isReached ? 1 : 0.7f;
}

void DailyRewardsItem::PresentReward() {
    SetClaimed(true);
    Object().Find<ClipPlayer>()->Play("Present");
    const std::int64_t item = _state.Reward.ItemDefId;
    BingoService::Pool->SetObject(item == BnItemDefId::TREATS          ? "VFX_dailyrewards_treats"
                                  : item == BnItemDefId::SOFT_CURRENCY ? "VFX_dailyrewards_diamond"
                                                                       : "VFX_dailyrewards",
                                  Object());
}

}  // namespace bingo
