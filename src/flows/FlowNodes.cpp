#include "app/BingoService.h"
#include "behaviour/BehaviourTree.h"
#include "flows/BingoFlowHome.h"
#include "ui/ScreenManager.h"

namespace bingo {

// Shows the popup in which the player begins a match.
struct OpenPreGameNode : BehaviourTreeNode {
    KeyTo<Ref<UIScreen>> m_PopupKey = "OpenPopupKey";

    STATUS Tick(BehaviourTree& tree) override {
        ShowPreGameplay();
        tree.Set(m_PopupKey, BingoService::Screen->GetTopScreen());
        return STATE_COMPLETE;
    }
};
FIELDS(OpenPreGameNode, m_PopupKey)

}  // namespace bingo
