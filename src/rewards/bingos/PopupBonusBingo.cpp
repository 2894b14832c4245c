#include "rewards/bingos/PopupBonusBingo.h"

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "match/display/BingoObjectiveTools.h"
#include "online/records/BnCommon.h"
#include "ui/BingoCurrencyBar.h"

namespace bingo {

FIELDS(BonusBingoRewardItem, LabelQuantity, ImageIcon)
FIELDS(PopupBonusBingo, BASE(Popup), suffixLabel, diamondCostLabel, LabelCount, GridRewardItems,
       PanelNoRewards, ButtonBuyBingos, CALL(OnPlayClick), CALL(OnEndClick))

int PopupBonusBingo::GetDiamondCost(const std::vector<ItemTxParamDto>& costParams) {
    const ItemTxParamDto* const line =
        FindBy(costParams, &ItemTxParamDto::in_ItemDef_id, BnItemDefId::SOFT_CURRENCY);
    return line ? std::abs(line->outChangeQuantity) : 0;
}

void PopupBonusBingo::Init(const std::vector<ItemTxParamDto>& costParams,
                           const std::vector<ItemTxParamDto>& rewardParams, int bonusBingosCount,
                           std::function<void()> callbackPlay, std::function<void()> callbackEnd) {
    _callbackPlay = std::move(callbackPlay);
    _callbackEnd = std::move(callbackEnd);
    suffixLabel->Caption =
        BingoObjectiveTools::GetObjectiveTitleStringsBonusBingos(bonusBingosCount).ToString();
    LabelCount->Caption = "+" + std::to_string(bonusBingosCount);
    diamondCostLabel->Caption = std::to_string(GetDiamondCost(costParams));
    ButtonBuyBingos->SetWaiting(false);

    BingoService::Pool->SafeSetObjectClones(_resultRewardItems, "RewardItemBonusBingo", RewardItemDisplayMax,
                                            GridRewardItems->Object());
    for (std::size_t i = 0; i < _resultRewardItems.size(); ++i) {
        BonusBingoRewardItem& row = *_resultRewardItems[i];
        row.Object().SetActive(i < rewardParams.size());
        if (i >= rewardParams.size())
            continue;
        row.SetQuantity(rewardParams[i].outChangeQuantity);
        row.SetIcon(BingoService::Art->GetSpriteNameByItemDefId(rewardParams[i].in_ItemDef_id));
    }
    GridRewardItems->Reposition();
    PanelNoRewards->SetActive(rewardParams.empty());
}

void PopupBonusBingo::OnPush() {
    BingoPopup::AddCurrencyBar(Object());
}

void PopupBonusBingo::OnPlayClick() {
    if (_callbackPlay)
        _callbackPlay();
}

void PopupBonusBingo::OnEndClick() {
    if (_callbackEnd)
        _callbackEnd();
}

}  // namespace bingo
