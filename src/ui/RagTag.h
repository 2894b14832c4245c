#pragma once
#include <map>

#include "platform/Controls.h"
#include "ui/UIScreen.h"

namespace bingo {

// Says what its object is for, so that code finds it wherever a template puts it.
class RagTag : public Component {
  public:
    std::string TagId;  // none: the name of its object

    void Register();  // with the nearest collection above its object; once
    void OnCreated() override { Register(); }
    void OnDestroyed() override;

  private:
    Ref<class RagTagCollection> _collection;
};

// All tags below its object.
class RagTagCollection : public Component {
  public:
    std::string CollectionId;  // under which others find it; the first one that has it keeps it

    static RagTagCollection* TryGetTagCollection(std::string_view id);  // none when there is none
    std::vector<Ref<RagTag>> GetRegisteredTags(const std::string& tagId) { return _tags[tagId]; }

    // Done with each such tag when it comes or goes, and at once with those that are there. What has a
    // smaller priority comes first, and one of the same takes the place of the one before.
    using Action = std::function<void(RagTag&)>;
    void RegisterAction(const std::string& tagId, int priority, Action onRegister, Action onUnregister = {});

    // Keeps the object with that tag, or its component, in a field, or all of them in a list.
    template <class T>
    void Inject(const std::string& tagId, Ref<T>& field) {
        RegisterAction(
            tagId, 0, [&field](RagTag& tag) { field = FindIn<T>(tag); }, [&field](RagTag&) { field = {}; });
    }
    template <class T>
    void Inject(const std::string& tagId, std::vector<Ref<T>>& list) {
        RegisterAction(
            tagId, 0, [&list](RagTag& tag) { list.push_back(FindIn<T>(tag)); },
            [&list](RagTag& tag) { std::erase(list, Ref<T>(FindIn<T>(tag))); });
    }
    void Bind(const std::string& tagId, const Handler<>& onClick);  // to each button with that tag

    void OnCreated() override;

  private:
    friend class RagTag;
    // What happens to the tags of one id.
    struct Actions {
        Action OnRegister, OnUnregister;
    };
    template <class T>
    static T* FindIn(RagTag& tag) {
        if constexpr (std::is_same_v<T, SceneObject>)
            return &tag.Object();
        else
            return tag.Object().Find<T>();
    }
    void Add(RagTag& tag);
    void Remove(RagTag& tag);

    std::map<std::string, std::vector<Ref<RagTag>>> _tags;
    std::map<std::string, std::map<int, Actions>> _actions;  // by priority
};

// A screen that knows its parts by their tags:
//
//     void DeclareTags(RagTagCollection& tags) override {
//         tags.Inject("Rows", _rows);
//         tags.Bind("CloseButton", {this, &GiftMailboxScreen::Handle_OnClose});
//     }
class RagTagScreen : public UIScreen {
  public:
    void OnCreated() override { DeclareTags(Object().FindOrAdd<RagTagCollection>()); }

  protected:
    virtual void DeclareTags(RagTagCollection& tags) = 0;
};

}  // namespace bingo
