#pragma once
#include "behaviour/BehaviourOperator.h"
#include "foundation/fields/Value.h"
#include "online/records/BnStaticRows.h"

namespace bingo {

// What starts a tutorial. `None` is the choice of a room that he hasn't won yet.
ENUM(GameEvent, None, PostGameSetup, PostGameObjectives, EnterMap, EnterMapFromGame, EnterMapFromLoad,
     PopupPushed, CustomEventTrigger, Manual)

// A row of `bnTutorial`, and the tree that plays it.
class Tutorial : public BehaviourOperator {
  public:
    static constexpr auto KeyHandleEventName = "HANDLE_EVENT_NAME";  // the entry that holds the last event

    explicit Tutorial(const BnTutorialDto& dto);  // throws when its trigger or its conditions can't be read

    bool Begin();          // with a fresh tree; false when there is none
    bool TickBehaviour();  // true once it is over. A tree that throws has failed
    void PushEventToBlackboard(std::string_view eventName);
    void Stop(bool reset);  // with reset, one that runs is left as it is: it is just no longer ticked

    const BnTutorialDto Dto;
    bingo::GameEvent GameEvent = GameEvent::None;
    Value Meta;  // its conditions
    bool IsActive = false;
    bool IsQueued = false;
    bool Succeeded = false;

  private:
    void LoadBehaviourTree();
    void OnComplete(bool hasSucceeded) override;

    KeyTo<std::string> _keyHandleEventName = KeyHandleEventName;
};

}  // namespace bingo
