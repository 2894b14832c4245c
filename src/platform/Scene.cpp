#include "platform/Scene.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace bingo {
namespace {

constexpr double LongestFrame = 0.25;  // after a longer pause the game goes on where it was

// Hooks may add and move objects while a list is gone through, so that happens on a copy.
template <class T>
std::vector<T*> Snapshot(std::span<const std::unique_ptr<T>> owners) {
    std::vector<T*> items;
    for (auto& owner : owners)
        items.push_back(owner.get());
    return items;
}

void AddSubtree(SceneObject& object, std::vector<SceneObject*>& found) {
    for (auto& child : object.Children())
        AddSubtree(*child, found);
    found.push_back(&object);
}

// Children before their parents.
std::vector<SceneObject*> Subtree(SceneObject& object) {
    std::vector<SceneObject*> found;
    AddSubtree(object, found);
    return found;
}

}  // namespace

FIELDS(Vector2, X, Y)
FIELDS(SceneObject, Name, Position, Scale)

ClassMap<Component>& Component::Classes() {
    static ClassMap<Component> classes;
    return classes;
}

void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    Refresh();
}

// Hooks may change the activity again, so it is read anew after each of them.
void Component::Refresh() {
    if (!_isCreated && _object->IsActive()) {
        _isCreated = true;
        Guard([&] { OnCreated(); });
    }

    const bool runs = _isEnabled && _object->IsActive();
    if (runs == _isRunning)
        return;
    _isRunning = runs;
    Guard([&] { runs ? OnEnabled() : OnDisabled(); });
}

SceneObject& SceneObject::AddChild(std::string name) {
    SceneObject& child = *_children.emplace_back(std::make_unique<SceneObject>());
    child.Name = std::move(name);
    child._scene = _scene;
    child._parent = this;
    return child;
}

Component& SceneObject::Add(std::unique_ptr<Component> component, const TypeEntry& fields) {
    Component& added = *_components.emplace_back(std::move(component));
    added._object = this;
    added._fields = &fields;
    _scene->_components.push_back(&added);
    added.Refresh();
    return added;
}

SceneObject* SceneObject::FindDescendant(std::string_view name) const {
    for (auto& child : _children)
        if (child->Name == name)
            return child.get();
    for (auto& child : _children)
        if (SceneObject* found = child->FindDescendant(name))
            return found;
    return nullptr;
}

std::optional<Handler<>> SceneObject::FindOperation(std::string_view name) {
    for (auto& component : _components) {
        const MemberEntry* field = component->Fields().Find(name);
        if (field && field->ValueType().Kind == Kind::Operation)
            return field->ValueType().ToHandler(field->In(dynamic_cast<void*>(component.get())));
    }
    return _parent ? _parent->FindOperation(name) : std::nullopt;
}

void SceneObject::SetParent(SceneObject& parent) {
    if (&parent == _parent)
        return;
    for (const SceneObject* above = &parent; above; above = above->_parent)
        if (above == this)
            throw std::logic_error(Name + " can't become a part of itself");

    auto& siblings = _parent->_children;
    const auto self = std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get);
    parent._children.push_back(std::move(*self));
    siblings.erase(self);
    _parent = &parent;
    Refresh();
}

void SceneObject::SetActive(bool isActive) {
    _isActive = isActive;
    Refresh();
}

void SceneObject::Refresh() {
    for (Component* component : Snapshot(Components()))
        component->Refresh();
    for (SceneObject* child : Snapshot(Children()))
        child->Refresh();
}

void SceneObject::Destroy() {
    _scene->_doomed.push_back(this);
}

Scene::~Scene() {
    Routines.Clear();  // while what they hold on to is still there
    End(Root);
}

void Scene::Frame(double seconds) {
    _secondsLeft += std::min(seconds, LongestFrame);
    for (; _secondsLeft >= Clock::StepSeconds; _secondsLeft -= Clock::StepSeconds)
        RunStep();
    RunFrame();
}

void Scene::Step() {
    RunStep();
    RunFrame();
}

void Scene::RunStep() {
    Run(&Component::OnFixedStep);
    Routines.Step();
    Time.AdvanceStep();
}

void Scene::RunFrame() {
    Run(&Component::OnFrame);
    Run(&Component::OnLateFrame);
    for (const Ref<SceneObject>& doomed : std::exchange(_doomed, {})) {
        SceneObject* const object = doomed.Get();
        if (!object)
            continue;  // its parent went first
        End(*object);
        std::erase_if(object->_parent->_children, [&](auto& child) { return child.get() == object; });
    }
}

// Components that are added meanwhile wait for the next call.
void Scene::Run(void (Component::*hook)()) {
    const auto count = _components.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component& component = *_components[i];
        if (!component._isRunning || component._isStarted)
            continue;
        component._isStarted = true;
        Guard([&] { component.OnStarted(); });
    }
    for (std::size_t i = 0; i < count; ++i) {
        Component& component = *_components[i];
        if (component._isRunning && component._isStarted)
            Guard([&] { (component.*hook)(); });
    }
}

// First every hook, while all references still hold; then no destructor sees a half-destroyed neighbour.
void Scene::End(SceneObject& object) {
    object.SetActive(false);
    for (SceneObject* each : Subtree(object))
        for (Component* component : Snapshot(each->Components()))
            if (component->_isCreated)
                Guard([&] { component->OnDestroyed(); });

    for (SceneObject* each : Subtree(object)) {
        for (auto& component : each->_components)
            component->EndLife();
        each->EndLife();
    }
    std::erase_if(_components, [](Component* component) { return !Entity::IsAlive(component->Id); });
}

}  // namespace bingo
