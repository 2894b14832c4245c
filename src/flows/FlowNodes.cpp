#include "app/BingoService.h"
#include "behaviour/BehaviourTree.h"
#include "map/PopupPreGameplay.h"
#include "player/LumoSocial.h"
#include "social/invite/SocialPrompts.h"
#include "store/screen/PopupStore.h"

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

// Opens the treats tab or the diamonds tab of the store.
struct OpenStoreNode : BehaviourTreeNode {
    bool m_OpenDiamondStore = false;
    KeyTo<Ref<SceneObject>> m_PopupKey = "OpenPopupKey";

    STATUS Tick(BehaviourTree& tree) override {
        const StoreGroup group = m_OpenDiamondStore ? StoreGroup::Diamonds : StoreGroup::Treats;
        tree.Set(m_PopupKey, &BingoPopup::ShowStore(group).Object());
        return STATE_COMPLETE;
    }
};
FIELDS(OpenStoreNode, m_OpenDiamondStore, m_PopupKey)

// Completes if this device is logged in to the social network, otherwise fails.
struct SocialIsConnected : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook));
    }
};
FIELDS(SocialIsConnected)

// Completes if this device is logged in to the social network and the account is linked with it; with
// m_inverse, if not.
struct IsLoggedInFacebookNode : BehaviourTreeNode {
    bool m_inverse = false;

    STATUS Tick(BehaviourTree&) override {
        const bool isConnected =
            IsLinkedWithNetwork() && BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook);
        return CompleteIf(isConnected != m_inverse);
    }
};
FIELDS(IsLoggedInFacebookNode, m_inverse)

}  // namespace bingo
