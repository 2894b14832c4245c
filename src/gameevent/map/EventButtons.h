#pragma once
#include "app/Events.h"
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/TimeLeft.h"

namespace bingo {

// On the story map: the name of the current event and its time left. It is there only while there is one, and
// events are unlocked.
class BtnOpenEventMap : public Component {
  public:
    void Open();
    void OnEnabled() override;

    Ref<SceneObject> PanelContent;
    Ref<Label> LabelEventName, LabelTimeRemaining;

  private:
    void UpdateAccess();
    void UpdateTimeLeft();
    template <class Change>
    void Follow(const Change&) {
        UpdateAccess();
    }

    GameEventPtr _event;  // none while a tap does nothing
    EventTimeText _timeText;
};

// On the map of an event: the way back, and the time that this event has left.
class BtnOpenStoryMap : public Component {
  public:
    void Open();
    void OnEnabled() override;

    Ref<SceneObject> PanelTime;  // hidden while there is nothing to say
    Ref<Label> LabelTimeRemaining;

  private:
    std::string_view DescribeTime(const GameEventPtr& event);

    EventTimeText _timeText;
};

}  // namespace bingo
