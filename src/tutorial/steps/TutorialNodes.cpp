#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/fields/Convert.h"
#include "foundation/text/StringTools.h"
#include "tutorial/steps/BingoTutorialManager.h"

// Nodes that show the guide and the arrow, and wait for the player.
namespace bingo {

// Shows the guide with a text. Fails without a dialog, or if m_dialogAnchorPoint isn't a Pivot.
struct TutorialShowDialogPopupNode : BehaviourTreeNode {
    bool m_localize = false;
    std::string m_dialogBodyStringID;
    std::string m_dialogIconSpriteID;  // unused: the speaker is always the guide
    std::string m_dialogAnchorPoint;   // a Pivot
    float m_dialogOffset = 20;

    STATUS Tick(BehaviourTree&) override {
        const auto& dialog = BingoService::Tutorial->PopupDialog;
        const std::optional<Pivot> position = FromText<Pivot>(m_dialogAnchorPoint);
        if (!position)
            LogWarning("A tutorial's m_dialogAnchorPoint is \"" + m_dialogAnchorPoint +
                       "\", expected a pivot");
        if (!dialog || !position)
            return STATE_FAILED;
        dialog->Show(
            m_localize ? BingoService::Localization->Get(m_dialogBodyStringID) : m_dialogBodyStringID,
            *position, m_dialogOffset);
        return STATE_COMPLETE;
    }
};
FIELDS(TutorialShowDialogPopupNode, m_localize, m_dialogBodyStringID, m_dialogIconSpriteID,
       m_dialogAnchorPoint, m_dialogOffset)

// Shows the arrow. Fails without an arrow, but completes without a target.
struct TutorialShowArrowPopupNode : BehaviourTreeNode {
    float m_ArrowOffsetX = -20;
    float m_ArrowOffsetY = -20;
    float m_ArrowRotation = 0;
    BlackboardKey m_ArrowTarget = "Arrow_Target_Object";

    STATUS Tick(BehaviourTree& tree) override {
        const auto& arrow = BingoService::Tutorial->PopupArrow;
        const auto* const target = std::any_cast<Ref<SceneObject>>(&tree.Get(m_ArrowTarget));
        if (arrow && target)
            arrow->Show(target->Get(), {m_ArrowOffsetX, m_ArrowOffsetY}, m_ArrowRotation);
        return CompleteIf(bool(arrow));
    }
};
FIELDS(TutorialShowArrowPopupNode, m_ArrowOffsetX, m_ArrowOffsetY, m_ArrowRotation, m_ArrowTarget)

// Hides a part of the tutorial. Fails only if it is missing and m_AllowReturnFailed is set.
static STATUS HidePopup(BingoTutorialPopup* popup, bool mayFail) {
    if (popup)
        popup->Hide(false);
    return CompleteIf(popup || !mayFail);
}

struct TutorialHideDialogPopupNode : BehaviourTreeNode {
    bool m_AllowReturnFailed = false;

    STATUS Tick(BehaviourTree&) override {
        return HidePopup(BingoService::Tutorial->PopupDialog.Get(), m_AllowReturnFailed);
    }
};
FIELDS(TutorialHideDialogPopupNode, m_AllowReturnFailed)

struct TutorialHideArrowPopupNode : BehaviourTreeNode {
    bool m_AllowReturnFailed = false;

    STATUS Tick(BehaviourTree&) override {
        return HidePopup(BingoService::Tutorial->PopupArrow.Get(), m_AllowReturnFailed);
    }
};
FIELDS(TutorialHideArrowPopupNode, m_AllowReturnFailed)

// Runs until the last event is the given one, and consumes it. A later event may overwrite it unseen, so set
// a time limit with a WaitNode in parallel.
struct TutorialWaitForEventNode : BehaviourTreeNode {
    std::string m_EventNameKey;
    KeyTo<std::string> m_PushedEventKey = Tutorial::KeyHandleEventName;

    STATUS Tick(BehaviourTree& tree) override {
        if (m_EventNameKey.empty())
            return STATE_COMPLETE;
        if (!EqualsIgnoringCase(tree.Get(m_PushedEventKey), m_EventNameKey))
            return STATE_RUNNING;
        tree.Set(m_PushedEventKey, "");
        return STATE_COMPLETE;
    }
};
FIELDS(TutorialWaitForEventNode, m_EventNameKey, m_PushedEventKey)

// Does nothing: tutorials block no taps.
struct TutorialBlockerNode : BehaviourTreeNode {
    bool m_UseMemberValues = true;
    bool m_ShowBlocker = false;
    bool m_EnableInteractionBlocker = false;
    KeyTo<bool> m_BBShowBlocker = "ShowBlocker";
    KeyTo<bool> m_BBEnableInteractionBlocker = "EnableInteractionBlocker";
};
FIELDS(TutorialBlockerNode, m_UseMemberValues, m_ShowBlocker, m_EnableInteractionBlocker, m_BBShowBlocker,
       m_BBEnableInteractionBlocker)

// Marks the end of a script, and completes.
struct TutorialFinishNode : BehaviourTreeNode {};
FIELDS(TutorialFinishNode)

}  // namespace bingo
