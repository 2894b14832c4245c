#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

class AvatarModule;

// The popups of events give back one block of the player's touches when they are set up, though they have
// taken none. The count stops at 0.
void ReleaseInputBlock();

// Says a sentence about an event.
class PopupEventNotice : public Popup {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedReturn() { Close(); }

    std::string SubtitleKey;
    Ref<Label> LabelSubtitle;
    Ref<Sprite> ImageBadge;
};

class PopupGameEventExpired : public PopupEventNotice {  // it is over
  public:
    void Setup(const GameEventPtr& event);
};
class PopupGameEventCompleteFinal : public PopupEventNotice {};  // he has finished it for the last time

// Somebody else leads now. Only for an event for which IsEventRankLost holds.
class PopupGameEventRankLost : public Popup {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedReclaim();

    Ref<Label> LabelTitle, LabelSubtitle, LabelUserName;
    Ref<AvatarModule> AvatarUser, AvatarSelf;
};

}  // namespace bingo
