#include "app/AppStateController.h"
#include "app/BingoService.h"
#include "app/scene/BingoSceneTools.h"
#include "behaviour/BehaviourTree.h"
#include "foundation/Guard.h"
#include "ui/RagTag.h"
#include "ui/ScreenManager.h"

// Nodes for scene objects, screens and popups, mostly for the tutorial.
namespace bingo {

// --- Scene objects. A node that finds one by path or key keeps it ---

// Calls a function that the components of an object expose to templates.
struct SendMessageToSceneObjectNode : BehaviourTreeNode {
    KeyTo<Ref<SceneObject>> m_SceneObject = "TARGET_SCENEOBJECT";
    std::string SceneObjectPath;  // if set, used instead of the key
    std::string Message;
    bool m_FailOnObjectNotFound = false;

    STATUS Tick(BehaviourTree& tree) override {
        if (!_object)
            _object = SceneObjectPath.empty() ? tree.Get(m_SceneObject)
                                              : BingoService::Application->Find(SceneObjectPath);
        if (_object)
            _object->SendMessage(Message);
        return CompleteIf(_object || !m_FailOnObjectNotFound);
    }

  private:
    Ref<SceneObject> _object;
};
FIELDS(SendMessageToSceneObjectNode, m_SceneObject, SceneObjectPath, Message, m_FailOnObjectNotFound)

struct FindSceneObjectNode : BehaviourTreeNode {
    KeyTo<Ref<SceneObject>> m_SceneObject = "TARGET_SCENEOBJECT";
    bool m_FailOnNotFound = false;
    std::string SceneObjectPath;

    STATUS Tick(BehaviourTree& tree) override {
        if (!_object && !SceneObjectPath.empty())
            _object = BingoService::Application->Find(SceneObjectPath);
        if (_object)
            tree.Set(m_SceneObject, _object);
        return CompleteIf(_object || !m_FailOnNotFound);
    }

  private:
    Ref<SceneObject> _object;
};
FIELDS(FindSceneObjectNode, m_SceneObject, m_FailOnNotFound, SceneObjectPath)

// Finds the first object with a tag, or waits for it with m_WaitUntilNotFound. Without a tag, just completes.
struct FindSceneObjectByRagTagNode : BehaviourTreeNode {
    std::string m_CollectionTag;
    std::string m_SceneObjectTag;
    KeyTo<Ref<SceneObject>> m_TargetSceneObject = "RAGTAG_SCENEOBJECT";
    bool m_FailOnNotFound = false;
    bool m_WaitUntilNotFound = true;

    STATUS Tick(BehaviourTree& tree) override {
        const bool hasTags = !m_CollectionTag.empty() && !m_SceneObjectTag.empty();
        SceneObject* const object = hasTags ? Find() : nullptr;
        tree.Set(m_TargetSceneObject, object);
        if (object || !hasTags)
            return STATE_COMPLETE;
        return m_WaitUntilNotFound ? STATE_RUNNING : CompleteIf(!m_FailOnNotFound);
    }

  private:
    SceneObject* Find() const {
        RagTagCollection* const collection = RagTagCollection::TryGetTagCollection(m_CollectionTag);
        if (!collection)
            return nullptr;
        const auto tags = collection->GetRegisteredTags(m_SceneObjectTag);
        return tags.empty() ? nullptr : &tags.front()->Object();
    }
};
FIELDS(FindSceneObjectByRagTagNode, m_CollectionTag, m_SceneObjectTag, m_TargetSceneObject, m_FailOnNotFound,
       m_WaitUntilNotFound)

struct SetSceneNode : BehaviourTreeNode {
    std::string m_SceneName;

    STATUS Tick(BehaviourTree&) override {
        BingoSceneTools::ShowScene(m_SceneName);
        return STATE_COMPLETE;
    }
};
FIELDS(SetSceneNode, m_SceneName)

struct UpdateAppStateNode : BehaviourTreeNode {
    std::string m_AppState;
    bool m_returnToPreviousState = false;

    STATUS Tick(BehaviourTree&) override {
        if (m_returnToPreviousState)
            AppStateController::RevertToPreviousState();
        else
            AppStateController::EnterAppState(m_AppState);
        return STATE_COMPLETE;
    }
};
FIELDS(UpdateAppStateNode, m_AppState, m_returnToPreviousState)

// --- Screens and popups, by the names of their pools ---

// Returns null, and logs why, if there is no such screen.
static UIScreen* PushScreen(const std::string& name) {
    UIScreen* screen = nullptr;
    Guard([&] { screen = &BingoService::Screen->PushScreen(name); });
    return screen;
}

struct OpenPopupNode : BehaviourTreeNode {
    std::string m_TemplateName;
    KeyTo<std::string> m_TemplateNameKey = "TemplateNameKey";  // used if m_TemplateName is empty
    KeyTo<Ref<UIScreen>> m_PopupKey = "OpenPopupKey";

    STATUS Tick(BehaviourTree& tree) override {
        const std::string name = !m_TemplateName.empty() ? m_TemplateName : tree.Get(m_TemplateNameKey);
        UIScreen* const popup = !name.empty() ? PushScreen(name) : nullptr;
        if (popup)
            tree.Set(m_PopupKey, popup);
        return CompleteIf(popup);
    }
};
FIELDS(OpenPopupNode, m_TemplateName, m_TemplateNameKey, m_PopupKey)

struct ClosePopupNode : BehaviourTreeNode {
    bool m_CloseCurrent = false;                // the screen on top
    BlackboardKey m_PopupKey = "OpenPopupKey";  // otherwise, the screen or object to close, if on top

    STATUS Tick(BehaviourTree& tree) override {
        if (m_CloseCurrent) {
            BingoService::Screen->PopScreen();
            return STATE_COMPLETE;
        }
        const UIScreen* const popup = ToScreen(tree.Blackboard.Get(m_PopupKey));
        if (popup)
            BingoService::Screen->PopScreen(popup->ClassName());
        return CompleteIf(popup);
    }

  private:
    static const UIScreen* ToScreen(const std::any& value) {
        if (const auto* const screen = std::any_cast<Ref<UIScreen>>(&value))
            return screen->Get();
        const auto* const object = std::any_cast<Ref<SceneObject>>(&value);
        return object && *object ? (*object)->Find<UIScreen>() : nullptr;
    }
};
FIELDS(ClosePopupNode, m_CloseCurrent, m_PopupKey)

// Completes if the popup is open or, without a name, if any screen is.
struct HasActivePopupNode : BehaviourTreeNode {
    std::string m_PopupType;

    STATUS Tick(BehaviourTree&) override {
        const ScreenManager& screens = *BingoService::Screen;
        const UIScreen* const screen =
            m_PopupType.empty() ? screens.GetTopScreen() : screens.GetScreen(m_PopupType);
        return CompleteIf(screen && screen->IsPushed());
    }
};
FIELDS(HasActivePopupNode, m_PopupType)

// Shows a popup and ticks its child meanwhile. Runs for ever, unless m_ChildControlled: then it ends with its
// child, and closes the popup if that is on top.
struct ShowPopupNode : DecoratorNode {
    std::string m_TemplateName;
    bool m_ChildControlled = false;

    STATUS Tick(BehaviourTree& tree) override {
        if (!_isShown) {
            _popup = PushScreen(m_TemplateName);
            _isShown = bool(_popup);
            _hasChildEnded = Children().empty();
            return _isShown ? STATE_RUNNING : STATE_FAILED;
        }
        if (_hasChildEnded)
            return STATE_RUNNING;
        const STATUS status = TickChild(tree);
        _hasChildEnded = status != STATE_RUNNING;
        if (!_hasChildEnded || !m_ChildControlled)
            return STATE_RUNNING;
        if (_popup)
            BingoService::Screen->PopScreen(_popup->ClassName());
        _isShown = false;
        return status;
    }

  private:
    Ref<UIScreen> _popup;
    bool _isShown = false;
    bool _hasChildEnded = false;
};
FIELDS(ShowPopupNode, m_TemplateName, m_ChildControlled)

// --- These do nothing and complete, where unknown nodes would fail ---

struct HighlightSceneObjectNode : BehaviourTreeNode {
    KeyTo<Ref<SceneObject>> m_TargetSceneObject = "TARGET_SCENEOBJECT";
    bool m_IsHighlighted = true;
};
FIELDS(HighlightSceneObjectNode, m_TargetSceneObject, m_IsHighlighted)

struct CleanTutorialStepNode : BehaviourTreeNode {};
FIELDS(CleanTutorialStepNode)

struct CloseTutorialPopupNode : BehaviourTreeNode {};
FIELDS(CloseTutorialPopupNode)

struct DisplayTutorialPopupNode : BehaviourTreeNode {
    KeyTo<Ref<SceneObject>> m_TargetSceneObject = "TARGET_SCENEOBJECT";
};
FIELDS(DisplayTutorialPopupNode, m_TargetSceneObject)

struct GetNextTutorialStepNode : BehaviourTreeNode {};
FIELDS(GetNextTutorialStepNode)

struct HasTutorialForGameStateNode : BehaviourTreeNode {
    BlackboardKey m_TutorialData = "TUTORIAL_DATA";
};
FIELDS(HasTutorialForGameStateNode, m_TutorialData)

struct PopulateTutorialCardsNode : BehaviourTreeNode {};
FIELDS(PopulateTutorialCardsNode)

}  // namespace bingo
