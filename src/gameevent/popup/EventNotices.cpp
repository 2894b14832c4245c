#include "gameevent/popup/EventNotices.h"

#include "gameevent/GameEventHelper.h"
#include "player/User.h"
#include "social/faces/AvatarModule.h"
#include "social/people/ServiceSocialUser.h"
#include "ui/BingoPopup.h"
#include "ui/Navigation.h"
#include "ui/PopupSystem.h"

namespace bingo {

using namespace GameEventHelper;

FIELDS(PopupEventNotice, BASE(Popup), CALL(OnSelectedReturn), SubtitleKey, LabelSubtitle, ImageBadge)
FIELDS(PopupGameEventExpired, BASE(PopupEventNotice))
FIELDS(PopupGameEventCompleteFinal, BASE(PopupEventNotice))
FIELDS(PopupGameEventRankLost, BASE(Popup), CALL(OnSelectedReclaim), LabelTitle, LabelSubtitle, LabelUserName,
       AvatarUser, AvatarSelf)

void ReleaseInputBlock() {
    BingoService::Popup->InteractionBlocker->SetBlocking(false);
}

void PopupEventNotice::Setup(const GameEventPtr& event) {
    LabelSubtitle->Caption = GetTextWithEventName(*event, SubtitleKey);
    ImageBadge->Image = GetBadgeImage(*event);
    ReleaseInputBlock();
}

// Forgets the event, so that its end isn't shown again when the server lists it.
void PopupGameEventExpired::Setup(const GameEventPtr& event) {
    PopupEventNotice::Setup(event);
    if (const GameEventPtr last = BingoService::GameEvent->LastPlayedEvent();
        last && last->EventId == event->EventId)
        BingoService::GameEvent->ForgetLastPlayed();
}

void PopupGameEventRankLost::Setup(const GameEventPtr& event) {
    const Text leaderId = GetEventLeaderSocialId(*event);
    const std::string name = GetEventLeaderboardUserName(leaderId);
    LabelTitle->Caption = GetEventText(*event, "GE_RankLost_{}_Title");
    LabelSubtitle->Caption = GetEventText(*event, "GE_RankLost_{}_Subtitle", {{"[name]", name}});
    LabelUserName->Caption = name;
    AvatarUser->SetUserById(leaderId, &BingoService::SocialUser->AvatarEventLeaderboard);
    AvatarSelf->SetUser(&*BingoService::User);
    ReleaseInputBlock();
}

void PopupGameEventRankLost::OnSelectedReclaim() {
    CloseAndRun([] { BingoService::Navigation->GoToEventMap(); });
}

}  // namespace bingo
