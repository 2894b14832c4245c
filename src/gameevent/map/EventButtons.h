#pragma once
#include "app/Events.h"
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"
#include "ui/TimeLeft.h"

namespace bingo {

// The button on the story map that leads to the current event, with its name and time left. Hidden without an
// event, or until events are unlocked.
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

    GameEventPtr _event;  // nullptr while a tap does nothing
    EventTimeText _timeText;
};

// The button on the map of an event that leads back to the story, with the time that this event has left.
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
