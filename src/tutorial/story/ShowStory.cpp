#include "tutorial/story/ShowStory.h"

#include <fmt/format.h>

#include "app/assets/ResourceFacade.h"
#include "app/settings/BingoPreferences.h"
#include "online/clients/StaticData.h"
#include "platform/scene/Template.h"
#include "tutorial/story/PopupStory.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo::BingoFlowTools {
namespace {

// A story's object, hidden until its popup takes it, and destroyed however the flow ends.
class StoryClone {
  public:
    explicit StoryClone(const Template& story)
        : _hiddenParent(&BingoService::Application->Root.AddChild("HiddenStory")) {
        _hiddenParent->SetActive(false);
        _story = &story.Instantiate(*_hiddenParent);
    }
    ~StoryClone() {
        for (const Ref<SceneObject>& object : {_story, _hiddenParent})
            if (object)
                object->Destroy();
    }
    StoryClone(const StoryClone&) = delete;

    StoryController* Controller() const { return _story->Find<StoryController>(); }

  private:
    Ref<SceneObject> _hiddenParent, _story;
};

Routine<std::shared_ptr<const Template>> Load(std::string path) {
    const InteractionBlock block;
    co_await LoadAssets({path});
    co_return BingoService::ResourceFacade->Get<Template>(path);
}

Routine<> LoadAndShow(BnStoryDto story) {
    const auto skip = [&](const char* reason) {
        LogWarning(fmt::format("The story of room {} is left out: {} {}", story.roomId,
                               std::string(story.assetPath), reason));
    };
    const std::shared_ptr<const Template> loaded = co_await Load(story.assetPath);
    if (!loaded)
        co_return skip("can't be loaded");
    const StoryClone clone(*loaded);
    StoryController* const controller = clone.Controller();
    if (!controller)
        co_return skip("has no StoryController on its root");
    co_await WaitWhilePushed(
        &BingoPopup::Show<PopupStory>([&](PopupStory& popup) { popup.Init(*controller); }));
}

}  // namespace

Routine<> ShowStory(std::int64_t roomId, std::int32_t trigger) {
    BingoPreferences& preferences = *BingoService::Preferences;
    const BnStoryDto* const story = BingoService::Data->GetStoryByRoomId(roomId);
    if (!BingoService::Data->GetRoomById(roomId) || preferences.Get(StorySeenKey, 0) >= roomId || !story ||
        story->trigger != trigger)
        co_return;
    co_await LoadAndShow(*story);
    preferences.Set(StorySeenKey, int(roomId));
}

}  // namespace bingo::BingoFlowTools
