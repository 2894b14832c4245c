#include "platform/scene/Scene.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <utility>

namespace bingo {
namespace {

constexpr double MaxFrameSeconds = 0.25;  // after a longer pause the game continues where it was

// Copies a list before hooks are called on it, since they may add and move objects.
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

// Lists an object and all below it, children before their parents.
std::vector<SceneObject*> Subtree(SceneObject& object) {
    std::vector<SceneObject*> found;
    AddSubtree(object, found);
    return found;
}

SceneObject* FollowPath(SceneObject* object, std::string_view path) {
    while (object && !path.empty()) {
        const auto slash = std::min(path.find('/'), path.size());
        object = object->FindChild(path.substr(0, slash));
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return object;
}

// Finds the first active descendant that fits, in scene order.
template <class Fits>
SceneObject* FindActive(const SceneObject& parent, const Fits& fits) {
    for (auto& child : parent.Children()) {
        if (!child->IsSelfActive())
            continue;
        if (fits(*child))
            return child.get();
        if (SceneObject* found = FindActive(*child, fits))
            return found;
    }
    return nullptr;
}

}  // namespace

FIELDS(SceneObject, Name, Tag, Position, Rotation, Scale, Alpha, SurvivesSceneChange)

void Component::SetEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    Refresh();
}

// Calls the hooks that are due. Checks IsActive again after OnCreated, which may have changed it.
void Component::Refresh() {
    if (!_isCreated && _object->IsActive()) {
        _isCreated = true;
        Guard([&] { OnCreated(); });
    }

    const bool runs = _isEnabled && _object->IsActive();
    if (runs == _isRunning)
        return;
    _isRunning = runs;
    _listening.End();
    Guard([&] { runs ? OnEnabled() : OnDisabled(); });
}

std::optional<Handler<>> Component::FindOperation(std::string_view name) {
    const MemberEntry* entry = _fields->Find(name);
    if (!entry || !entry->ValueType().ToHandler)
        return std::nullopt;
    return entry->ValueType().ToHandler(dynamic_cast<void*>(this));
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

SceneObject* SceneObject::FindChild(std::string_view name) const {
    for (auto& child : _children)
        if (child->Name == name)
            return child.get();
    return nullptr;
}

SceneObject* SceneObject::FindDescendant(std::string_view name) const {
    SceneObject* found = FindChild(name);
    for (auto child = _children.begin(); !found && child != _children.end(); ++child)
        found = (*child)->FindDescendant(name);
    return found;
}

std::optional<Handler<>> SceneObject::FindOperation(std::string_view name) {
    for (auto& component : _components)
        if (const auto operation = component->FindOperation(name))
            return operation;
    return _parent ? _parent->FindOperation(name) : std::nullopt;
}

bool SceneObject::SendMessage(std::string_view operation) {
    bool isFound = false;
    for (Component* component : Snapshot(Components()))
        if (const auto found = component->FindOperation(operation)) {
            isFound = true;
            Guard([&] { (*found)(); });
        }
    return isFound;
}

bool SceneObject::SendMessage(std::string_view operation, bool argument) {
    bool isFound = false;
    for (Component* component : Snapshot(Components())) {
        const MemberEntry* entry = component->Fields().Find(operation);
        if (!entry || !entry->ValueType().ToSwitchHandler)
            continue;
        isFound = true;
        Guard([&] { entry->ValueType().ToSwitchHandler(dynamic_cast<void*>(component))(argument); });
    }
    return isFound;
}

bool SceneObject::SendMessageUpwards(std::string_view operation) {
    bool isFound = false;
    for (SceneObject* object = this; object; object = object->_parent)
        isFound |= object->SendMessage(operation);
    return isFound;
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
    if (isActive != std::exchange(_isActive, isActive))
        Refresh();
}

void SceneObject::Refresh() {
    for (Component* component : Snapshot(Components()))
        component->Refresh();
    for (SceneObject* child : Snapshot(Children()))
        child->Refresh();
}

void SceneObject::Destroy(double afterSeconds) {
    ++CountDestroy;
    if (afterSeconds > 0)
        _scene->CallLater({this, &SceneObject::Doom}, afterSeconds);
    else
        Doom();
}

void SceneObject::Doom() {
    _scene->_doomed.push_back(this);
}

void SceneObject::ResetPlace() {
    Position = {};
    Rotation = 0;
    Scale = {1, 1};
}

Matrix SceneObject::ToParent() const {
    const Vector2 origin = Position + Nudge;
    if (Rotation == 0)
        return {Scale.X, 0, 0, Scale.Y, origin};
    const float angle = Rotation * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    return {cosine * Scale.X, sine * Scale.X, -sine * Scale.Y, cosine * Scale.Y, origin};
}

Matrix SceneObject::ToWorld() const {
    return _parent ? _parent->ToWorld() * ToParent() : ToParent();
}

void SceneObject::SetWorldPosition(Vector2 position) {
    Position = _parent ? _parent->ToLocal(position) : position;
}

float SceneObject::WorldRotation() const {
    return _parent ? _parent->WorldRotation() + Rotation : Rotation;
}

void SceneObject::SetWorldRotation(float degrees) {
    Rotation = _parent ? degrees - _parent->WorldRotation() : degrees;
}

void Scene::Close() {
    Routines.Clear();  // first, since routines may still use the objects
    End(Root);
    _components.clear();
    Root._components.clear();
    Root._children.clear();
}

void Scene::Frame(double seconds) {
    const double gameSeconds = std::min(seconds, MaxFrameSeconds) * Time.TimeScale;
    _secondsLeft += gameSeconds;
    for (; _secondsLeft >= Clock::StepSeconds; _secondsLeft -= Clock::StepSeconds)
        RunStep();
    RunFrame(gameSeconds);
}

void Scene::Step() {
    Frame(Clock::StepSeconds);
}

void Scene::RunStep() {
    Keys.BeginStep();
    Run(&Component::OnFixedStep);
    if (!_hasQuit)
        Routines.Step();
    Keys.EndStep();
    Time.AdvanceStep();
}

void Scene::RunFrame(double seconds) {
    ++Time.FrameCount;
    Time.FrameSeconds = seconds;
    RunCalls();
    Run(&Component::OnFrame);
    Run(&Component::OnLateFrame);
    Keys.EndFrame();

    EndDoomed();
}

void Scene::EndDoomed() {
    std::vector<std::unique_ptr<SceneObject>> ended;
    for (const Ref<SceneObject>& doomed : std::exchange(_doomed, {})) {
        SceneObject* const object = doomed.Get();
        if (!object)
            continue;  // destroyed twice, or with its parent
        End(*object);
        auto& siblings = object->_parent->_children;
        const auto self = std::ranges::find(siblings, object, &std::unique_ptr<SceneObject>::get);
        ended.push_back(std::move(*self));
        siblings.erase(self);
    }
    if (!ended.empty())
        std::erase_if(_components, [](Component* component) { return !Entity::IsAlive(component->Id); });
}

void Scene::CallLater(const Handler<>& operation, double seconds) {
    _calls.push_back({operation, Time.FixedTime() + std::max(seconds, Clock::StepSeconds / 2)});
}

void Scene::CancelCalls(const Handler<>& operation) {
    std::erase_if(_calls, [&](const Call& call) { return call.Operation == operation; });
}

// Runs calls one at a time, since each may add and cancel others.
void Scene::RunCalls() {
    for (;;) {
        const auto next = std::ranges::min_element(_calls, {}, &Call::DueTime);
        if (next == _calls.end() || next->DueTime > Time.FixedTime())
            return;
        const Handler<> operation = next->Operation;
        _calls.erase(next);
        Guard([&] { operation(); });
    }
}

SceneObject* Scene::Find(std::string_view nameOrPath) const {
    const auto slash = std::min(nameOrPath.find('/'), nameOrPath.size());
    const std::string_view first = nameOrPath.substr(0, slash);
    const std::string_view rest = nameOrPath.substr(std::min(slash + 1, nameOrPath.size()));
    const auto leadsThere = [&](SceneObject& object) {
        const SceneObject* end = object.Name == first ? FollowPath(&object, rest) : nullptr;
        return end && end->IsActive();
    };
    return FollowPath(FindActive(Root, leadsThere), rest);
}

SceneObject* Scene::FindWithTag(std::string_view tag) const {
    if (tag.empty())
        return nullptr;  // objects without a tag have an empty one
    return FindActive(Root, [&](const SceneObject& object) { return object.Tag == tag; });
}

void Scene::Clear() {
    for (auto& object : Root.Children())
        if (!object->SurvivesSceneChange)
            object->Destroy();
}

void Scene::Quit() {
    if (std::exchange(_hasQuit, true))
        return;
    Guard([&] { OnQuit.Raise(); });
}

// Calls a hook on all running components. Those added meanwhile have to wait for the next call.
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

// Calls all OnDestroyed first, then clears all references: no destructor sees a half-destroyed neighbour.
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
}

}  // namespace bingo
