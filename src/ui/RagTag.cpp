#include "ui/RagTag.h"

#include <ranges>

#include "app/SceneObjectTools.h"

namespace bingo {

FIELDS(RagTag, TagId)
FIELDS(RagTagCollection, CollectionId)
FIELDS(RagTagScreen, BASE(UIScreen))

namespace {

std::map<std::string, Ref<RagTagCollection>, std::less<>> Collections;

}  // namespace

void RagTag::Register() {
    const SceneObject* const parent = Object().Parent();
    if (_collection || !parent)
        return;
    if (TagId.empty())
        TagId = Object().Name;
    _collection = parent->FindAbove<RagTagCollection>();
    if (_collection)
        _collection->Add(*this);
}

void RagTag::OnDestroyed() {
    if (_collection)
        _collection->Remove(*this);
}

RagTagCollection* RagTagCollection::TryGetTagCollection(std::string_view id) {
    const auto found = Collections.find(id);
    return found != Collections.end() ? found->second.Get() : nullptr;
}

void RagTagCollection::OnCreated() {
    if (Ref<RagTagCollection>& known = Collections[CollectionId]; !CollectionId.empty() && !known)
        known = this;
}

void RagTagCollection::RegisterAction(const std::string& tagId, int priority, Action onRegister,
                                      Action onUnregister) {
    for (RagTag* tag : Object().FindAllBelow<RagTag>())
        tag->Register();  // it may never have been shown
    const Actions& actions = _actions[tagId][priority] = {std::move(onRegister), std::move(onUnregister)};
    for (const Ref<RagTag>& tag : GetRegisteredTags(tagId) | std::views::reverse)
        if (tag)
            actions.OnRegister(*tag);
}

void RagTagCollection::Bind(const std::string& tagId, const Handler<>& onClick) {
    RegisterAction(tagId, 1, [onClick](RagTag& tag) {
        if (Button* const button = tag.Object().Find<Button>())
            button->Click.Add(onClick);
        else
            LogWarning(SceneObjectTools::GetFullPath(tag.Object()) + " has the tag of a button, but is none");
    });
}

void RagTagCollection::Add(RagTag& tag) {
    _tags[tag.TagId].push_back(&tag);
    for (const auto& [priority, actions] : _actions[tag.TagId])
        actions.OnRegister(tag);
}

void RagTagCollection::Remove(RagTag& tag) {
    std::erase(_tags[tag.TagId], Ref<RagTag>(&tag));
    for (const auto& [priority, actions] : _actions[tag.TagId])
        if (actions.OnUnregister)
            actions.OnUnregister(tag);
}

}  // namespace bingo
