#include "ui/RagTag.h"

#include <algorithm>

#include "app/scene/SceneObjectTools.h"
#include "platform/widgets/Controls.h"

namespace bingo {

FIELDS(RagTag, TagId)
FIELDS(RagTagCollection, CollectionId)
FIELDS(RagTagAssembler, BASE(RagTagCollection))
FIELDS(RagTagScreen, BASE(UIScreen))

namespace {

// The first collection of each id. A Ref becomes null by itself when its collection is destroyed, so
// destroying a second collection with the same id changes nothing.
std::map<std::string, Ref<RagTagCollection>, std::less<>> Collections;

// Returns the nearest collection. An assembler on the same object replaces a plain collection.
RagTagCollection* FindCollection(const SceneObject* object) {
    RagTagCollection* const nearest = object ? object->FindAbove<RagTagCollection>() : nullptr;
    RagTagCollection* const assembler = nearest ? nearest->Object().Find<RagTagAssembler>() : nullptr;
    return assembler ? assembler : nearest;
}

}  // namespace

void RagTag::RefreshTag(bool forceRefresh) {
    if (_collection && !forceRefresh)
        return;
    if (TagId.empty())
        TagId = Object().Name;
    RagTagCollection* const nearest = FindCollection(Object().Parent());
    if (!nearest)
        return;
    if (_collection && _collection.Get() != nearest)
        _collection->UnregisterTag(*this);
    _collection = nearest;
    nearest->RegisterTag(*this);
}

void RagTag::OnDestroyed() {
    if (_collection)
        _collection->UnregisterTag(*this);
}

RagTagCollection* RagTagCollection::TryGetTagCollection(std::string_view id) {
    const auto found = Collections.find(id);
    return found != Collections.end() && found->second ? FindCollection(&found->second->Object()) : nullptr;
}

void RagTagCollection::OnCreated() {
    if (!CollectionId.empty() && !TryGetTagCollection(CollectionId))
        Collections[CollectionId] = this;
}

RagTagCollection::Tags RagTagCollection::GetRegisteredTags(const std::string& tagId) const {
    const auto found = _tags.find(tagId);
    Tags tags = found != _tags.end() ? found->second : Tags();
    // Tags that were destroyed before they were ever active haven't unregistered.
    std::erase_if(tags, [](const Ref<RagTag>& tag) { return !tag; });
    return tags;
}

RagTagCollection::Tags RagTagCollection::operator[](const std::string& tagId) {
    Scan();
    return GetRegisteredTags(tagId);
}

std::vector<std::string> RagTagCollection::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [tagId, tags] : _tags)
        keys.push_back(tagId);
    return keys;
}

void RagTagCollection::RunActionNow(const std::string& tagId, const std::function<void(RagTag&)>& action) {
    const Tags tags = (*this)[tagId];
    for (auto tag = tags.rbegin(); tag != tags.rend(); ++tag)
        action(**tag);
}

void RagTagCollection::RegisterAction(const std::string& tagId, const Action& action, int priority,
                                      ActionType type) {
    Scan();
    _actions[{tagId, type}].insert_or_assign(priority, action);
    if (type == ActionType::OnRegister)
        RunActionsOnAll(tagId, type);
}

void RagTagCollection::UnregisterAction(const std::string& tagId, int priority, ActionType type) {
    if (_actions[{tagId, type}].erase(priority) > 0)
        RunActionsOnAll(tagId, type);
}

void RagTagCollection::UnregisterAction(const std::string& tagId, const Action& action, ActionType type) {
    for (const auto& [priority, known] : _actions[{tagId, type}])
        if (known == action)
            return UnregisterAction(tagId, priority, type);
}

void RagTagCollection::UnregisterActions(const std::string& tagId) {
    UnregisterActions(tagId, ActionType::OnRegister);
    UnregisterActions(tagId, ActionType::OnUnregister);
}

void RagTagCollection::RegisterTag(RagTag& tag) {
    const auto [entry, isNew] = _tags.try_emplace(tag.TagId);
    if (isNew)
        UniqueTagIDAddedEvent.Raise(tag.TagId);
    Tags& tags = entry->second;
    if (std::ranges::find(tags, &tag, &Ref<RagTag>::Get) != tags.end())
        return;
    tags.push_back(&tag);
    RunActions(tag, ActionType::OnRegister);
}

void RagTagCollection::UnregisterTag(RagTag& tag) {
    const auto entry = _tags.find(tag.TagId);
    if (entry != _tags.end() && std::erase(entry->second, Ref<RagTag>(&tag)) > 0)
        RunActions(tag, ActionType::OnUnregister);
}

// Registers the tags that were never active; a tag registers itself only when first activated.
void RagTagCollection::Scan() {
    if (_isScanned)
        return;
    for (RagTag* tag : Object().FindAllBelow<RagTag>()) {
        _isScanned = true;
        tag->RefreshTag();
    }
}

void RagTagCollection::RunActions(RagTag& tag, ActionType type) {
    const std::map<int, Action> actions = _actions[{tag.TagId, type}];  // actions may unregister themselves
    for (const auto& [priority, action] : actions)
        action(&tag);
}

void RagTagCollection::RunActionsOnAll(const std::string& tagId, ActionType type) {
    RunActionNow(tagId, [&](RagTag& tag) { RunActions(tag, type); });
}

void RagTagAssembler::AddField(const std::string& tagId, Use field) {
    _fields[tagId].push_back(std::move(field));
    RegisterAction(tagId, {this, &RagTagAssembler::InjectTag}, 0, ActionType::OnRegister);
    RegisterAction(tagId, {this, &RagTagAssembler::EjectTag}, 0, ActionType::OnUnregister);
}

void RagTagAssembler::Button(const std::string& tagId, const Handler<>& onClick) {
    const auto bind = [onClick](RagTag& tag) {
        auto* const button = tag.Object().Find<bingo::Button>();
        if (!button)
            return LogWarning(SceneObjectTools::GetFullPath(tag.Object()) +
                              " has the tag of a button, but isn't one");
        button->Click.Remove(onClick);  // the template may have bound the same function
        button->Click.Add(onClick);
    };
    _methods[tagId].push_back({bind, {}});
    RegisterAction(tagId, {this, &RagTagAssembler::BindTag}, 1, ActionType::OnRegister);
}

void RagTagAssembler::InjectTag(const Ref<RagTag>& tag) {
    for (Use& field : _fields[tag->TagId])
        if (field.Registered.insert(tag->Id).second)
            field.Take(*tag);
}

void RagTagAssembler::EjectTag(const Ref<RagTag>& tag) {
    for (Use& field : _fields[tag->TagId])
        if (field.Registered.erase(tag->Id) > 0)
            field.Release(*tag);
}

void RagTagAssembler::BindTag(const Ref<RagTag>& tag) {
    for (Use& method : _methods[tag->TagId])
        if (method.Registered.insert(tag->Id).second)
            method.Take(*tag);
}

}  // namespace bingo
