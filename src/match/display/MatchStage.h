#pragma once
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/AssetPaths.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/containers/Registry.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "match/BingoGame.h"
#include "match/display/BingoSceneGameplay.h"
#include "online/clients/StaticData.h"
#include "platform/scene/Template.h"
#include "platform/system/Web.h"
#include "player/BasicInventory.h"

namespace bingo {

// A web client that returns the bundles next to the program.
class BundleClient : public IWebClient {
  public:
    std::shared_ptr<const WebResponse> Send(WebRequest request) override {
        const std::string file = request.Url.substr(0, request.Url.find('?'));
        const auto bytes = ReadFile(ContentFolder() + "bundles/" + file.substr(file.rfind('/') + 1));
        return std::make_shared<WebResponse>(
            WebResponse{.IsDone = true, .Status = bytes ? 200 : 404, .Body = bytes.value_or("")});
    }
};

// A match on its own, for tests and measurements: with the game's own content, but without sound, the online
// services and the other screens.
//
//     MatchStage match(scene);
//     match.Begin(meta, tuning);
//     match.PlayFor(10);
class MatchStage {
  public:
    explicit MatchStage(Scene& scene) : _scene(scene) {
        Template::SetLibrary([this](const std::string& name) { return Facade->FindTemplate(name); });
        Config->Init();
        Facade->Init();
        StepWhile([&] { return Facade->IsInitializing(); });
        Pool->DoLoadInit(ReadTable<BnSceneObjectPoolDto>(AssetPaths::BnSceneObjectPool));
        StepWhile([&] { return Facade->IsLoading(); });
        Static->UpdateCacheBnGameplayLayout(ReadTable<BnGameplayLayoutDto>(AssetPaths::BnGameplayLayout));
        Localization->SetLocale("en-US", Facade->Get<TextAsset>(AssetPaths::Localization)->Bytes);
        BingoService::Art = BingoSceneTools::SetupSceneItem("Templates/ServiceArt").Find<ServiceArt>();
        _scene.Routines.Enqueue([&] { return Gameplay->Load(); });
        StepWhile([&] { return !Gameplay->IsLoaded(); });
    }
    ~MatchStage() {
        _scene.Close();  // its objects still need the members below
        BingoService::Art = nullptr;
        Template::SetLibrary({});
    }

    // Starts a match, whose first ball comes at once.
    void Begin(const BnMatchMetaDto& meta, const BnMatchTuningDto& tuning) {
        const bool isFirst = !Game->Meta;
        Game->InitGameplay(std::make_shared<BnMatchMetaDto>(meta),
                           std::make_shared<BnMatchTuningDto>(tuning));
        Game->BallHopper.TimeAfterBall = Game->BallHopper.TimeBetweenBalls;
        Game->IsDaubing = true;
        if (isFirst)
            _scene.Routines.Enqueue([&] { return Play(); });
    }
    void PlayFor(double seconds) {
        for (int steps = ToInt(seconds * Clock::StepsPerSecond); steps > 0; --steps)
            _scene.Step();
    }

  private:
    template <class Condition>
    void StepWhile(const Condition& condition) {
        for (int steps = 0; condition(); ++steps) {
            if (steps == 100)
                throw std::runtime_error("The match could not be loaded.");
            _scene.Step();
        }
    }
    Routine<> Play() {
        for (;; co_await NextStep())
            if (Game->CanPlayOn())
                Game->Tick();
            else
                Game->ExecuteTimedActions();
    }
    template <class Row>
    std::vector<Row> ReadTable(const char* path) {
        return FromCsv<Row>(Facade->Get<TextAsset>(path)->Bytes, {.File = path});
    }
    Scene& _scene;
    ThrowAwayFolder _bundleCache;  // separate, since a game deletes cached files that its manifest lacks

  public:
    BundleClient Web;
    Registered<Scene&, Scene> Application{BingoService::Application, _scene};
    Registered<HostObjectResourcePool> ResourcePool{BingoService::ResourcePool};
    Registered<ServiceConfig> Config{BingoService::Config,
                                     ResourcePool->Load<TextAsset>(AssetPaths::Config)->Bytes, ""};
    Registered<RoutineRunner&, RoutineRunner> Async{BingoService::Async, _scene.Routines};
    Registered<EventBus> Bus{BingoService::EventBus};
    Registered<CallHelper> Calls{BingoService::CallHelper, _scene.Routines, Web};
    Registered<BingoLocalization> Localization{BingoService::Localization, *Bus};
    Registered<ResourceFacade> Facade{
        BingoService::ResourceFacade, *Config, *ResourcePool, _scene.Routines, *Calls, _scene.Time,
        _bundleCache.Path()};
    Registered<SceneObjectPool> Pool{BingoService::Pool, _scene, *Facade};
    Registered<Registry<Ref<SceneObject>>> SceneObjectRegistry{BingoService::SceneObjectRegistry};
    Registered<AudioManagerPassthrough, IAudioManager> Audio{BingoService::Audio};
    Registered<StaticData> Static{BingoService::Data};
    Registered<BasicInventory, IBingoInventory> Inventory{BingoService::Inventory};
    Registered<BehaviourData> Behaviours{BingoService::BehaviourData, [](const std::string& path) {
                                             const auto file =
                                                 BingoService::ResourcePool->Load<TextAsset>(path);
                                             return file ? std::optional(file->Bytes) : std::nullopt;
                                         }};
    Registered<BingoGame> Game{BingoService::Game,
                               MatchServices{_scene.Time, *Bus, *Config, *Inventory, *Behaviours, *Static}};
    Registered<BingoSceneGameplay> Gameplay{BingoService::SceneGameplay};
};

}  // namespace bingo
