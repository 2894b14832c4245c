#pragma once
#include <map>
#include <set>

#include "ui/UIScreen.h"

namespace bingo {

class RagTagCollection;

// Says what its object is for, so that code finds it wherever a template puts it.
class RagTag : public Component {
  public:
    std::string TagId;  // none: the name of its object

    // Joins the nearest collection above its object. One that has a collection looks again only when it is
    // forced to, such as a row that has moved to another screen.
    void RefreshTag(bool forceRefresh = false);

    void OnCreated() override { RefreshTag(); }
    void OnDestroyed() override;

  private:
    Ref<RagTagCollection> _collection;
};

// All tags below its object.
class RagTagCollection : public Component {
  public:
    using Tags = std::vector<Ref<RagTag>>;

    std::string CollectionId;  // under which others find it; the first one that has it keeps it
    Event<std::string> UniqueTagIDAddedEvent;  // the first tag of that id is about to join

    static RagTagCollection* TryGetTagCollection(std::string_view id);  // none when there is none
    Tags GetRegisteredTags(const std::string& tagId) const;
    Tags operator[](const std::string& tagId);  // also those that were never shown
    std::vector<std::string> Keys() const;

    // Once, with all of them, from the last to the first.
    void RunActionNow(const std::string& tagId, const std::function<void(RagTag&)>& action);
    template <class T>
    void RunActionOnComponent(const std::string& tagId, const std::function<void(T&)>& action) {
        RunActionNow(tagId, [&](RagTag& tag) {
            if (T* const component = tag.Object().Find<T>())
                action(*component);
        });
    }

    // Whenever such a tag comes or goes, the smallest priority first; an action of the same priority takes
    // the place of the one before. Each must bear being run twice: when one for OnRegister is added, or a
    // single one is taken away, all of that type run again with the tags that are there.
    enum class ActionType { OnRegister, OnUnregister };
    using Action = Handler<Ref<RagTag>>;
    void RegisterAction(const std::string& tagId, const Action& action, int priority, ActionType type);
    void UnregisterAction(const std::string& tagId, int priority, ActionType type);
    void UnregisterAction(const std::string& tagId, const Action& action, ActionType type);
    void UnregisterActions(const std::string& tagId, ActionType type) { _actions.erase({tagId, type}); }
    void UnregisterActions(const std::string& tagId);
    void ClearActions() { _actions.clear(); }

    void RegisterTag(RagTag& tag);  // a tag does both by itself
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

// A collection that keeps tagged objects in fields, and has tagged buttons call operations. It takes the
// priorities 0 and 1, so that fields are filled before buttons are bound. What it is told of must live as
// long as its object.
class RagTagAssembler : public RagTagCollection {
  public:
    // The object with that tag or its component, the one that came last; null again when one goes.
    template <class T>
    void Inject(const std::string& tagId, Ref<T>& field) {
        AddField(tagId, {[&field](RagTag& tag) { field = GetTagObject<T>(tag); },
                         [&field](RagTag&) { field = {}; }});
    }
    // All of them, as they come and go.
    template <class T>
    void Inject(const std::string& tagId, std::vector<Ref<T>>& list) {
        AddField(tagId, {[&list](RagTag& tag) { list.push_back(GetTagObject<T>(tag)); },
                         [&list](RagTag& tag) { std::erase(list, Ref<T>(GetTagObject<T>(tag))); }});
    }
    void Button(const std::string& tagId, const Handler<>& onClick);

  private:
    // A field or an operation, and the tags that it has had.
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

// A screen that knows its parts by their tags. It brings its own collection.
//
//     void DeclareTags(RagTagAssembler& tags) override {
//         tags.Inject("Row", _rows);
//         tags.Button("CloseButton", {this, &GiftMailboxScreen::Handle_OnClose});
//     }
class RagTagScreen : public UIScreen {
  public:
    void OnCreated() override { DeclareTags(Object().FindOrAdd<RagTagAssembler>()); }

  protected:
    virtual void DeclareTags(RagTagAssembler& tags) = 0;
};

}  // namespace bingo
