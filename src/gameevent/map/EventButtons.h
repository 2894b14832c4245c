#pragma once
#include "app/Events.h"
#include "gameevent/ServiceGameEvent.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// On the story map: the name of the current event and its time left. It is there only while there is one, and
// events are unlocked.
class BtnOpenEventMap : public Component {
  public:
    void Open();
    void OnEnabled() override;
    void OnDisabled() override;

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
};

// On the map of an event: the way back, and the time that this event has left.
class BtnOpenStoryMap : public Component {
  public:
    void Open();
    void OnEnabled() override;

    Ref<SceneObject> PanelTime;  // hidden while there is nothing to say
    Ref<Label> LabelTimeRemaining;
};

}  // namespace bingo
