#include "gameevent/popup/EventRewardPopups.h"

#include "analytics/BingoAnalyticsManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "gameevent/GameEventHelper.h"
#include "gameevent/popup/EventNotices.h"
#include "map/ResultPanels.h"
#include "player/LumoSocial.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/SharePopups.h"
#include "social/faces/AvatarModule.h"
#include "social/invite/SocialPrompts.h"
#include "ui/BingoPopup.h"
#include "ui/TimeLeft.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(PopupGameEventRewardBonus, BASE(Popup), LabelTitle, LabelSubtitle, LabelRewardTitle,
       LabelRewardQuantity, ImageRewardType, IconAnchor)
FIELDS(PopupGameEventRewardProcessed, BASE(Popup), CALL(OnButtonContext), LabelTitle, LabelSubtitle,
       LabelButtonContext, Rewards, AvatarSelf)

namespace {

const ItemDelta* FindBonus(const BnEventDto& event) {
    if (!event.EventRewards || !event.EventRewards->ProcessedBonusRewards)
        return nullptr;
    const auto& outputs = event.EventRewards->ProcessedBonusRewards->txInstanceOutputs;
    return outputs.empty() || outputs.front().itemDeltas.empty() ? nullptr
                                                                 : &outputs.front().itemDeltas.front();
}

void ReportClaim(const BnEventDto& event, std::string_view currencyChange, const std::string& rewardType) {
    BingoService::Analytics->OnCurrencyChanged(currencyChange);
    BingoService::Analytics->GameEventRewardsClaimed(event.EventId, event.EventProperties->TypeKey,
                                                     rewardType);
}

}  // namespace

bool PopupGameEventRewardBonus::HasReward(const BnEventDto& event) {
    return FindBonus(event);
}

void PopupGameEventRewardBonus::Setup(const GameEventPtr& event) {
    const ItemDelta* const bonus = FindBonus(*event);
    if (!bonus)
        throw std::logic_error("The event has paid no bonus");
    LabelTitle->Caption = GetEventText(*event, "GE_RewardBonus_{}_Title");
    const std::chrono::seconds lead(event->EventRewards->TotalBonusRewardSeconds);
    LabelSubtitle->Caption = GetEventText(*event, "GE_RewardBonus_{}_Subtitle",
                                          {{"[duration]", lead.count()}, {"[time]", FormatCountdown(lead)}});
    LabelRewardTitle->Caption = GetEventText(*event, "GE_RewardBonus_{}_RewardTitle");
    LabelRewardQuantity->Caption = std::to_string(bonus->quantityDelta);
    ImageRewardType->Image = BingoService::Art->GetSpriteNameByItemDefId(bonus->itemDef_id);

    const std::string pile = bonus->itemDef_id == BnItemDefId::TREATS
                                 ? SceneObjectPool::GetTreatsIconKey(bonus->quantityDelta)
                                 : SceneObjectPool::GetDiamondsIconKey(bonus->quantityDelta);
    BingoService::Pool->SafeUnsetObject(_icon);
    if (!pile.empty())
        BingoService::Pool->SafeSetObject(_icon, pile, *IconAnchor);
    ReportClaim(*event, CurrencyChange::EVENT_TIMED_BONUS_REWARD, "RewardTimedBonus");
}

void PopupGameEventRewardProcessed::Setup(GameEventPtr event) {
    _event = std::move(event);
    const bool isRanked = IsRankedEvent(*_event);
    const std::string kind = isRanked ? "RewardRanked" : "RewardComplete";
    LabelTitle->Caption = GetEventText(*_event, "GE_" + kind + "_{}_Title");
    LabelSubtitle->Caption = GetEventText(*_event, "GE_" + kind + "_{}_Subtitle");
    Rewards->Show(GetRewardItems(*_event));
    AvatarSelf->SetUser(&*BingoService::User);
    LabelButtonContext->Caption =
        BingoService::Localization->Get(BingoService::Coppa->IsAgeRestricted() ? "Btn_OK" : "Btn_Share");
    ReleaseInputBlock();
    ReportClaim(*_event,
                isRanked ? CurrencyChange::EVENT_RANKED_REWARD : CurrencyChange::EVENT_COMPLETE_REWARD, kind);
}

void PopupGameEventRewardProcessed::OnButtonContext() {
    constexpr std::int64_t PicturedCharacterId = 3000;
    if (!BingoService::Screen->PopScreen(*this) || BingoService::Coppa->IsAgeRestricted() ||
        !RequireNetworkLink())
        return;
    const std::string message =
        GetTextWithEventName(*_event, IsRankedEvent(*_event) ? "Social_Post_EventRanked_Message"
                                                             : "Social_Post_EventComplete_Message");
    BingoService::LumoSocial->PostToWall(WrapperType::Facebook, MakePost(message, PicturedCharacterId));
    BingoService::Analytics->SocialSharedToWall();
}

}  // namespace bingo
