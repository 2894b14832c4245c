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

// Opens the store at its treats, or its diamonds.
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

// Completes when this device is logged in to the social network.
struct SocialIsConnected : BehaviourTreeNode {
    STATUS Tick(BehaviourTree&) override {
        return CompleteIf(BingoService::LumoSocial->IsLoggedIn(WrapperType::Facebook));
    }
};
FIELDS(SocialIsConnected)

// Completes when his account is linked with it as well; with m_inverse, unless both hold.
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
