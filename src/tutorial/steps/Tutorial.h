#pragma once
#include "behaviour/BehaviourOperator.h"
#include "foundation/fields/Value.h"
#include "online/records/BnStaticRows.h"

namespace bingo {

// The triggers of tutorials. `None`: the player chooses a room that isn't won yet.
ENUM(GameEvent, None, PostGameSetup, PostGameObjectives, EnterMap, EnterMapFromGame, EnterMapFromLoad,
     PopupPushed, CustomEventTrigger, Manual)

// A row of `bnTutorial`, and the tree that plays it.
class Tutorial : public BehaviourOperator {
  public:
    static constexpr auto KeyHandleEventName = "HANDLE_EVENT_NAME";  // the blackboard key of the last event

    // Throws if the trigger is unknown, or the meta isn't a JSON object.
    explicit Tutorial(const BnTutorialDto& dto);

    bool Begin();          // loads a new tree; false if there is none
    bool TickBehaviour();  // returns true at the end. A tree that throws has failed
    void PushEventToBlackboard(std::string_view eventName);
    void Stop(bool reset);  // with reset, leaves a running tree as it is: the caller must stop ticking it

    const BnTutorialDto Dto;
    bingo::GameEvent GameEvent = GameEvent::None;
    Value Meta;  // the conditions for its start
    bool IsActive = false;
    bool IsQueued = false;
    bool Succeeded = false;

  private:
    void LoadBehaviourTree();
    void OnComplete(bool hasSucceeded) override;

    KeyTo<std::string> _keyHandleEventName = KeyHandleEventName;
};

}  // namespace bingo
