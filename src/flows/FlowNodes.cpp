#include "behaviour/BehaviourTree.h"
#include "map/PopupPreGameplay.h"

namespace bingo {

// Shows the popup in which the player begins a match.
struct OpenPreGameNode : BehaviourTreeNode {
    KeyTo<Ref<SceneObject>> m_PopupKey = "OpenPopupKey";

    STATUS Tick(BehaviourTree& tree) override {
        tree.Set(m_PopupKey, &BingoPopup::ShowPreGameplay().Object());
        return STATE_COMPLETE;
    }
};
FIELDS(OpenPreGameNode, m_PopupKey)

}  // namespace bingo
