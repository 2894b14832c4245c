#pragma once
#include <functional>
#include <optional>
#include <span>

#include "foundation/Clock.h"
#include "foundation/Fields.h"
#include "foundation/Guard.h"
#include "foundation/Ref.h"
#include "foundation/RoutineRunner.h"
#include "foundation/Vector2.h"

namespace bingo {

class Scene;
struct TemplateElement;

// What a scene object does or shows. Each kind has its FIELDS line in a .cpp.
class Component : public Entity {
  public:
    using Family = Component;
    static ClassMap<Component>& Classes();

    SceneObject& Object() const { return *_object; }
    const TypeEntry& Fields() const { return *_fields; }
    void SetEnabled(bool isEnabled);
    bool IsRunning() const { return _isRunning; }  // enabled, and its object active

    // Called in this order, and only while the component is enabled and its object active.
    virtual void OnCreated() {}  // once, at the first activation
    virtual void OnEnabled() {}
    virtual void OnStarted() {}  // once, before the first step or frame
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}  // at the end of the frame, while all references still hold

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
};

// A named place in the scene. Its components make it what it is; its children move, hide and end with it.
class SceneObject : public Entity {
  public:
    std::string Name;
    Vector2 Position;  // relative to the parent; y points up
    float Scale = 1;
    std::shared_ptr<const TemplateElement> Origin;  // what a template says of it; none if made by code

    SceneObject& AddChild(std::string name);
    SceneObject& CloneInto(SceneObject& parent) const;  // builds its Origin again; throws without one
    Component& Add(std::unique_ptr<Component> component, const TypeEntry& fields);
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(std::make_unique<T>(), TypeOf<T>()));
    }

    // The first component that is a T, derives from it or implements it.
    template <class T>
    T* Find() const {
        for (auto& component : _components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }
    SceneObject* FindDescendant(std::string_view name) const;
    std::optional<Handler<>> FindOperation(std::string_view name);  // of the nearest component, here or above

    Scene& Owner() const { return *_scene; }
    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject& parent);  // becomes its last child, unless it is one already
    std::span<const std::unique_ptr<SceneObject>> Children() const { return _children; }
    std::span<const std::unique_ptr<Component>> Components() const { return _components; }

    bool IsActive() const { return _isActive && (!_parent || _parent->IsActive()); }
    void SetActive(bool isActive);
    void Destroy();  // at the end of the frame

  private:
    friend class Component;
    friend class Scene;
    void Refresh();

    Scene* _scene = nullptr;
    SceneObject* _parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    bool _isActive = true;
};

// Owns all objects, and calls them step by step and frame by frame.
class Scene {
  public:
    explicit Scene(Clock& clock) : Time(clock) { Root._scene = this; }
    ~Scene();

    Clock& Time;
    SceneObject Root;
    RoutineRunner Routines;  // stepped after OnFixedStep

    void Frame(double seconds);  // in a window: the steps that are due by now, then one frame
    void Step();                 // without one: a single step and its frame

  private:
    friend class SceneObject;
    void RunStep();
    void RunFrame();
    void Run(void (Component::*hook)());
    void End(SceneObject& object);

    std::vector<Component*> _components;  // in the order of their creation
    std::vector<Ref<SceneObject>> _doomed;
    double _secondsLeft = 0;  // given to Frame, but too few for a step
};

// A template binds a Ref to the object of its name, or to a component there.
template <class T>
struct Describe<Ref<T>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = Kind::Reference, .Bind = Bind};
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

// A list of them takes the children of that object, as far as they fit.
template <class T>
struct Describe<List<Ref<T>>> {
    static const TypeEntry& Get() {
        static const TypeEntry type{.Kind = Kind::Reference, .Bind = Bind};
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
