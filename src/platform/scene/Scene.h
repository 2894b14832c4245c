#pragma once
#include <functional>
#include <optional>
#include <span>

#include "foundation/Clock.h"
#include "foundation/Guard.h"
#include "foundation/Listening.h"
#include "foundation/RoutineRunner.h"
#include "platform/drawing/Canvas.h"
#include "platform/scene/Keyboard.h"
#include "platform/scene/Touches.h"

namespace bingo {

struct TemplateElement;
class Panel;
class Widget;

// Something that a scene object does or shows. To be created, a class needs a FIELDS line in its .cpp.
class Component : public Entity {
  public:
    using Family = Component;

    SceneObject& Object() const { return *_object; }
    const TypeEntry& Fields() const { return *_fields; }
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsRunning() const { return _isRunning; }  // enabled, and its object active

    // Called in this order, OnStarted to OnLateFrame only while the component is running. One that begins to
    // run during a frame gets only the remaining hooks of that frame.
    virtual void OnCreated() {}  // once, when its object is first active
    virtual void OnEnabled() {}
    virtual void OnStarted() {}    // once, before the first step or frame
    virtual void OnFixedStep() {}  // none, one or several times before each frame
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}  // while references to its object are still valid

    // React to a finger or the mouse; see Touches.h.
    virtual void OnPress(bool /*isDown*/) {}
    virtual void OnDrag(Vector2 /*distance*/) {}  // in scene coordinates
    virtual void OnClick() {}
    virtual void OnHover(bool /*isOver*/) {}

    // Finds an operation without arguments that the FIELDS line lists as CALL(…).
    std::optional<Handler<>> FindOperation(std::string_view name);

    // Called for so many components in each frame that dynamic_cast would be too slow.
    virtual Panel* AsPanel() { return nullptr; }
    virtual Widget* AsWidget() { return nullptr; }

  protected:
    // For OnEnabled: subscribes to an event until the component is disabled. The event must exist until then.
    //
    //     ListenTo(Object().Owner().Keys.Pressed, {this, &Dialog::OnKey});
    template <class... Args>
    void ListenTo(Event<Args...>& event, const std::type_identity_t<Handler<Args...>>& handler) {
        if (_isRunning)  // a handler may have disabled it during OnEnabled
            _listening.To(event, handler);
    }

  private:
    friend class Scene;
    friend class SceneObject;
    void Refresh();

    SceneObject* _object = nullptr;
    const TypeEntry* _fields = nullptr;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isRunning = false;
    bool _isStarted = false;
    Listening _listening;
};

// A named place in the scene. Its components make it what it is; its children are moved, faded, hidden and
// destroyed with it.
class SceneObject : public Entity {
  public:
    std::string Name;
    std::string Tag;
    Vector2 Position;    // relative to the parent; y points up
    float Rotation = 0;  // in degrees, anticlockwise
    Vector2 Scale{1, 1};
    float Alpha = 1;
    Vector2 Nudge;                                  // added to Position, as when a pressed button sinks
    std::int32_t BaseDepth = 0;                     // of a screen: added to the Depth of its panels
    bool SurvivesSceneChange = false;               // see Scene::Clear
    std::shared_ptr<const TemplateElement> Origin;  // the element it was built from; null if made by code

    SceneObject& AddChild(std::string name);
    SceneObject& CloneInto(SceneObject& parent) const;  // builds it again from Origin; throws without one
    Component& Add(std::unique_ptr<Component> component, const TypeEntry& fields);
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(std::make_unique<T>(), TypeOf<T>()));
    }

    // Finds the first component that is a T, derives from it or implements it.
    template <class T>
    T* Find() const {
        for (auto& component : _components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }
    template <class T>
    T& FindOrAdd() {
        T* found = Find<T>();
        return found ? *found : Add<T>();
    }
    // Search this object first, then its ancestors (Above), or its descendants in scene order (Below).
    // Inactive objects count as well.
    template <class T>
    T* FindAbove() const {
        T* found = Find<T>();
        return found || !_parent ? found : _parent->FindAbove<T>();
    }
    template <class T>
    T* FindBelow() const {
        T* found = Find<T>();
        for (auto child = _children.begin(); !found && child != _children.end(); ++child)
            found = (*child)->template FindBelow<T>();
        return found;
    }
    template <class T>
    std::vector<T*> FindAllBelow() const {
        std::vector<T*> found;
        AddAllBelow(found);
        return found;
    }
    SceneObject* FindChild(std::string_view name) const;
    SceneObject* FindDescendant(std::string_view name) const;

    // Calls an operation by its name (see CALL) on all components that have it. False if none has.
    bool SendMessage(std::string_view operation);
    bool SendMessage(std::string_view operation, bool argument);
    // Calls an operation on this object and all its ancestors.
    bool SendMessageUpwards(std::string_view operation);
    // Finds an operation of this object, or of the nearest ancestor that has it.
    std::optional<Handler<>> FindOperation(std::string_view name);

    Scene& Owner() const { return *_scene; }
    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject& parent);  // becomes the last child of `parent`, unless already its child
    std::span<const std::unique_ptr<SceneObject>> Children() const { return _children; }
    std::span<const std::unique_ptr<Component>> Components() const { return _components; }

    bool IsActive() const { return _isActive && (!_parent || _parent->IsActive()); }
    bool IsSelfActive() const { return _isActive; }  // even if a parent is inactive
    void SetActive(bool isActive);
    void Destroy(double afterSeconds = 0);  // at the end of the frame

    // Totals of the whole run. Children aren't counted with their parents.
    static inline std::int32_t CountClone = 0;    // made from a template
    static inline std::int32_t CountDestroy = 0;  // calls of Destroy

    void ResetPlace();  // to its parent's place, upright, in natural size
    Matrix ToParent() const;
    Matrix ToWorld() const;
    Vector2 WorldPosition() const { return ToWorld().Origin; }
    void SetWorldPosition(Vector2 position);
    float WorldRotation() const;
    void SetWorldRotation(float degrees);
    Vector2 ToLocal(Vector2 worldPoint) const { return ToWorld().Inverse().Apply(worldPoint); }

  private:
    friend class Component;
    friend class Scene;
    void Refresh();
    void Doom();
    template <class T>
    void AddAllBelow(std::vector<T*>& found) const {
        for (auto& component : _components)
            if (T* match = dynamic_cast<T*>(component.get()))
                found.push_back(match);
        for (auto& child : _children)
            child->AddAllBelow(found);
    }

    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    bool _isActive = true;
};

// The owner of all objects. Calls their components in each step and frame.
class Scene {
  public:
    explicit Scene(Clock& clock) : Time(clock) { Root._scene = this; }
    ~Scene() { Close(); }
    void Close();  // ends all routines and objects, while what they use still exists

    Clock& Time;
    SceneObject Root;
    RoutineRunner Routines;            // stepped after OnFixedStep
    Canvas* Screen = &SilentCanvas();  // set it before anything is built
    Touches Touch{*this};
    Keyboard Keys;

    void Frame(double seconds);  // runs the steps that are due, then one frame
    void Step();                 // a frame as long as a step, for tests and tools

    // Search active objects only. A path may start at any of them: "Panel_Map/Panel_World".
    SceneObject* Find(std::string_view nameOrPath) const;
    SceneObject* FindWithTag(std::string_view tag) const;
    template <class T>
    T* FindComponent() const {
        for (Component* component : _components)
            if (T* found = dynamic_cast<T*>(component); found && component->Object().IsActive())
                return found;
        return nullptr;
    }

    // Calls the operation once after the given time, unless it is cancelled or its object destroyed.
    void CallLater(const Handler<>& operation, double seconds);
    void CancelCalls(const Handler<>& operation);

    void Clear();  // before a new scene: destroys all children of Root without SurvivesSceneChange

    // Raised when the window gains or loses focus, and when it is minimised or restored. Quit raises OnQuit.
    Event<bool> OnFocussed;
    Event<bool> OnPaused;
    Event<> OnQuit;
    void Quit();  // stops the routines after their current step, and the program after this frame
    bool HasQuit() const { return _hasQuit; }

  private:
    friend class SceneObject;
    // A pending call of CallLater.
    struct Call {
        Handler<> Operation;
        double DueTime;
    };
    void RunStep();
    void RunFrame(double seconds);
    void RunCalls();
    void Run(void (Component::*hook)());
    void EndDoomed();
    void End(SceneObject& object);

    std::vector<Component*> _components;  // in the order of their creation
    std::vector<Ref<SceneObject>> _doomed;
    std::vector<Call> _calls;
    double _secondsLeft = 0;  // passed to Frame, but not yet enough for a step
    bool _hasQuit = false;
};

// Binds a Ref to the object that a template names, or to a component there.
template <class T>
struct Describe<Ref<T>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = PrimitiveType::Reference, .Bind = Bind};
        return type;
    }
    static bool Bind(void* self, SceneObject& target) {
        auto& reference = *static_cast<Ref<T>*>(self);
        if constexpr (std::is_same_v<T, SceneObject>)
            reference = &target;
        else
            reference = target.Find<T>();
        return bool(reference);
    }
};

// Binds a list of Refs to the children of the named object, skipping those without a T.
template <class T>
struct Describe<List<Ref<T>>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = PrimitiveType::Reference, .Bind = Bind};
        return type;
    }
    static bool Bind(void* self, SceneObject& target) {
        auto& list = *static_cast<List<Ref<T>>*>(self);
        for (auto& child : target.Children())
            if (Ref<T> item; Describe<Ref<T>>::Bind(&item, *child))
                list.push_back(item);
        return true;
    }
};

}  // namespace bingo
