#pragma once
#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/assets/SceneObjectPool.h"
#include "foundation/containers/Registry.h"
#include "platform/scene/SceneTest.h"
#include "platform/system/WebTest.h"

namespace bingo {

// The built-in assets, plus those that a test adds.
struct ResourcePoolTest : HostObjectResourcePool {
    void Add(const std::string& path, const std::string& text) {
        _assets[path] = std::make_shared<Asset>(path, text);
    }
};

// A scene with the event bus, the assets and the pools.
class AppTest : public SceneTest {
  protected:
    ~AppTest() override { Stage.Close(); }  // while its objects can still reach the services

    // Adds a pool whose template is the given XML.
    void AddPool(const std::string& name, const std::string& xml, int capacity = 1, int countStart = 0,
                 BingoSceneObjectPoolGroup group = BingoSceneObjectPoolGroup::None) {
        Resources->Add("Templates/" + name, xml);
        Pool->DoLoadInit({{name, "Builtin/Templates/" + name, capacity, countStart, int(group)}});
        while (Pool->IsPooling())
            Stage.Step();
    }

    ManualConfigProvider Config;
    WebClientTest Web;
    Registered<Scene&, Scene> Application{BingoService::Application, Stage};
    Registered<RoutineRunner&, RoutineRunner> Async{BingoService::Async, Stage.Routines};
    Registered<EventBus> Bus{BingoService::EventBus};
    Registered<CallHelper> Calls{BingoService::CallHelper, Stage.Routines, Web};
    Registered<ResourcePoolTest, HostObjectResourcePool> Resources{BingoService::ResourcePool};
    Registered<ResourceFacade> Facade{
        BingoService::ResourceFacade, Config, *Resources, Stage.Routines, *Calls, Time, ""};
    Registered<SceneObjectPool> Pool{BingoService::Pool, Stage, *Facade};
    Registered<Registry<Ref<SceneObject>>> SceneObjectRegistry{BingoService::SceneObjectRegistry};
};

}  // namespace bingo
