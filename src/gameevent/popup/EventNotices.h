#pragma once
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/UIScreen.h"

namespace bingo {

class AvatarModule;

// Ends one block of the player's touches, if there is one. Some event popups call this when they are set up,
// so that they can be used even if their caller still blocks touches.
void ReleaseInputBlock();

// A popup with a short text about an event.
class PopupEventNotice : public Popup {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedReturn() { Close(); }

    std::string SubtitleKey;
    Ref<Label> LabelSubtitle;
    Ref<Sprite> ImageBadge;
};

class PopupGameEventExpired : public PopupEventNotice {  // the event is over
  public:
    void Setup(const GameEventPtr& event);
};
class PopupGameEventCompleteFinal : public PopupEventNotice {};  // it is finished and can't be entered again

// Shows that somebody else leads now. Show it only if IsEventRankLost is true for the event.
class PopupGameEventRankLost : public Popup {
  public:
    void Setup(const GameEventPtr& event);
    void OnSelectedReclaim();

    Ref<Label> LabelTitle, LabelSubtitle, LabelUserName;
    Ref<AvatarModule> AvatarUser, AvatarSelf;
};

}  // namespace bingo
