#pragma once
#include <map>
#include <set>

#include "ui/UIScreen.h"

namespace bingo {

class RagTagCollection;

// Marks what its object is for, so that code can find it anywhere in a template.
class RagTag : public Component {
  public:
    std::string TagId;  // by default the name of its object

    // Joins the nearest collection above its object. Once in a collection, it searches again only with
    // forceRefresh, such as for a row that has moved to another screen.
    void RefreshTag(bool forceRefresh = false);

    void OnCreated() override { RefreshTag(); }
    void OnDestroyed() override;

  private:
    Ref<RagTagCollection> _collection;
};

// The tags below its object, except those below a nested collection.
class RagTagCollection : public Component {
  public:
    using Tags = std::vector<Ref<RagTag>>;

    std::string CollectionId;  // for TryGetTagCollection; of several with the same id, the first counts
    Event<std::string> UniqueTagIDAddedEvent;  // raised before the first tag with this id joins

    static RagTagCollection* TryGetTagCollection(std::string_view id);  // null if there is none
    Tags GetRegisteredTags(const std::string& tagId) const;
    // Also finds tags of its template that were never active.
    Tags operator[](const std::string& tagId);
    std::vector<std::string> Keys() const;

    // Runs the action once for each tag with this id, from the last to the first.
    void RunActionNow(const std::string& tagId, const std::function<void(RagTag&)>& action);
    template <class T>
    void RunActionOnComponent(const std::string& tagId, const std::function<void(T&)>& action) {
        RunActionNow(tagId, [&](RagTag& tag) {
            if (T* const component = tag.Object().Find<T>())
                action(*component);
        });
    }

    // Runs the action whenever a tag with this id joins or leaves, lowest priority first. Replaces an action
    // of the same priority. Actions must tolerate repeated calls: adding one for OnRegister, or removing a
    // single one, reruns all actions of that type for the tags present.
    enum class ActionType { OnRegister, OnUnregister };
    using Action = Handler<Ref<RagTag>>;
    void RegisterAction(const std::string& tagId, const Action& action, int priority, ActionType type);
    void UnregisterAction(const std::string& tagId, int priority, ActionType type);
    void UnregisterAction(const std::string& tagId, const Action& action, ActionType type);
    void UnregisterActions(const std::string& tagId, ActionType type) { _actions.erase({tagId, type}); }
    void UnregisterActions(const std::string& tagId);
    void ClearActions() { _actions.clear(); }

    void RegisterTag(RagTag& tag);  // tags call both by themselves
    void UnregisterTag(RagTag& tag);

    void OnCreated() override;

  private:
    void Scan();
    void RunActions(RagTag& tag, ActionType type);
    void RunActionsOnAll(const std::string& tagId, ActionType type);

    std::map<std::string, Tags> _tags;
    std::map<std::pair<std::string, ActionType>, std::map<int, Action>> _actions;  // by priority
    bool _isScanned = false;
};

// A collection that keeps tagged objects in fields, and binds tagged buttons to functions. It uses the
// priorities 0 and 1. The fields and handlers must live as long as its object.
class RagTagAssembler : public RagTagCollection {
  public:
    // Sets field to the first object with this tag, or its component T, then to each that joins later; to
    // null when any of them leaves.
    template <class T>
    void Inject(const std::string& tagId, Ref<T>& field) {
        AddField(tagId, {[&field](RagTag& tag) { field = GetTagObject<T>(tag); },
                         [&field](RagTag&) { field = {}; }});
    }
    // Keeps all objects with this tag, or their components T, in the list.
    template <class T>
    void Inject(const std::string& tagId, std::vector<Ref<T>>& list) {
        AddField(tagId, {[&list](RagTag& tag) { list.push_back(GetTagObject<T>(tag)); },
                         [&list](RagTag& tag) { std::erase(list, Ref<T>(GetTagObject<T>(tag))); }});
    }
    void Button(const std::string& tagId, const Handler<>& onClick);

  private:
    // A field or click handler, and the ids of the tags that it is applied to.
    struct Use {
        std::function<void(RagTag&)> Take, Release;
        std::set<std::uint32_t> Registered = {};
    };
    template <class T>
    static T* GetTagObject(RagTag& tag) {
        if constexpr (std::is_same_v<T, SceneObject>)
            return &tag.Object();
        else
            return tag.Object().Find<T>();
    }
    void AddField(const std::string& tagId, Use field);
    void InjectTag(const Ref<RagTag>& tag);
    void EjectTag(const Ref<RagTag>& tag);
    void BindTag(const Ref<RagTag>& tag);

    std::map<std::string, std::vector<Use>> _fields, _methods;
};

// A screen that finds its parts by their tags. It adds a RagTagAssembler unless its object has one.
//
//     void DeclareTags(RagTagAssembler& tags) override {
//         tags.Inject("Row", _rows);
//         tags.Button("CloseButton", {this, &Mailbox::OnClose});
//     }
class RagTagScreen : public UIScreen {
  public:
    void OnCreated() override { DeclareTags(Object().FindOrAdd<RagTagAssembler>()); }

  protected:
    virtual void DeclareTags(RagTagAssembler& tags) = 0;
};

}  // namespace bingo
