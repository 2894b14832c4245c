#pragma once
#include <exception>
#include <utility>

namespace bingo {

class BehaviourData;
class BingoAnalyticsManager;
class BingoFacebookAnalytics;
class BingoFirebase;
class BingoFyber;
class BingoGachaManager;
class BingoGame;
class BingoLocalization;
class BingoOnlineManager;
class BingoPreferences;
class BingoScene;
class BingoSceneGameplay;
class BingoSceneMapEvent;
class BingoSceneMapStory;
class BingoTutorialManager;
class Blackboard;
class BonusRewardsController;
class CallHelper;
class ChallengeManager;
class CharacterTeam;
class ClientManager;
class CollectionItems;
class DailyRewardsController;
class Desktop;
class DeviceInfoId;
class EventBus;
class GameplayTipManager;
class HostObjectResourcePool;
class IAudioManager;
class IBingoInventory;
class IErrorReporting;
class IapManager;
class InventoryTools;
class JumpToManager;
class LumoSocial;
class Navigation;
class PopupBackground;
class PopupSplash;
class PopupSystem;
class PowerPlayManager;
class PurchaseOfferManager;
class ResourceFacade;
class RoutineRunner;
class Scene;
class SceneObject;
class SceneObjectPool;
class ScreenManager;
class Service;
class ServiceArt;
class ServiceBankedReward;
class ServiceConfig;
class ServiceCoppa;
class ServiceGameEvent;
class ServiceGifting;
class ServiceLanguage;
class ServiceLeaderboard;
class ServiceMetric;
class ServiceNewsfeed;
class ServicePurchasing;
class ServiceSocial;
class ServiceSocialPlatform;
class ServiceSocialUser;
class ServiceStyle;
class ServiceTick;
class ServiceTime;
class StaticData;
class User;
template <class T>
class Ref;
template <class T>
class Registry;

// A slot for one long-lived service. Using an empty one throws with its name; `if (slot)` checks first.
template <class T>
class ServiceSlot {
  public:
    constexpr explicit ServiceSlot(const char* name) : _name(name) {}

    void operator=(T* service) { _service = service; }
    explicit operator bool() const { return _service; }
    T* operator->() const { return &**this; }
    T& operator*() const;
    const char* Name() const { return _name; }

  private:
    const char* _name;
    T* _service = nullptr;
};

[[noreturn]] void ThrowEmptySlot(const char* name);
[[noreturn]] void ThrowNoService(const char* name, const std::exception& reason);

// Global access to the services: `BingoService::EventBus->Send(OnInventoryUpdated());`. The application owns
// most of them and fills their slots; components such as PopupSystem fill their own. The types are only
// declared here, so include their headers too.
struct BingoService {
    static inline ServiceSlot<bingo::Scene> Application{"Application"};  // the scene: focus, pause, quit
    static inline ServiceSlot<bingo::Service> Service{"Service"};
    static inline ServiceSlot<IErrorReporting> ErrorReporting{"ErrorReporting"};

    static inline ServiceSlot<bingo::EventBus> EventBus{"EventBus"};
    static inline ServiceSlot<RoutineRunner> Async{"Async"};
    static inline ServiceSlot<ServiceTick> Tick{"Tick"};
    static inline ServiceSlot<ServiceTime> Time{"Time"};
    static inline ServiceSlot<Blackboard> WorldState{"WorldState"};

    static inline ServiceSlot<ServiceConfig> Config{"Config"};
    static inline ServiceSlot<BingoPreferences> Preferences{"Preferences"};
    static inline ServiceSlot<DeviceInfoId> DeviceIdProvider{"DeviceIdProvider"};
    static inline ServiceSlot<ServiceMetric> Metric{"Metric"};
    static inline ServiceSlot<ServiceLanguage> Language{"Language"};
    static inline ServiceSlot<BingoLocalization> Localization{"Localization"};

    static inline ServiceSlot<bingo::CallHelper> CallHelper{"CallHelper"};
    static inline ServiceSlot<HostObjectResourcePool> ResourcePool{"ResourcePool"};
    static inline ServiceSlot<bingo::ResourceFacade> ResourceFacade{"ResourceFacade"};
    static inline ServiceSlot<SceneObjectPool> Pool{"Pool"};
    static inline ServiceSlot<Registry<Ref<SceneObject>>> SceneObjectRegistry{"SceneObjectRegistry"};
    static inline ServiceSlot<BingoScene> Scene{"Scene"};  // whether four cards fit on the screen
    static inline ServiceSlot<IAudioManager> Audio{"Audio"};
    static inline ServiceSlot<ServiceArt> Art{"Art"};

    static inline ServiceSlot<BingoOnlineManager> Online{"Online"};
    static inline ServiceSlot<StaticData> Data{"Data"};
    static inline ServiceSlot<bingo::ClientManager> ClientManager{"ClientManager"};
    static inline ServiceSlot<bingo::LumoSocial> LumoSocial{"LumoSocial"};
    static inline ServiceSlot<ServiceCoppa> Coppa{"Coppa"};
    static inline ServiceSlot<bingo::User> User{"User"};
    static inline ServiceSlot<IBingoInventory> Inventory{"Inventory"};
    static inline ServiceSlot<bingo::InventoryTools> InventoryTools{"InventoryTools"};
    static inline ServiceSlot<bingo::CollectionItems> CollectionItems{"CollectionItems"};
    static inline ServiceSlot<bingo::CharacterTeam> CharacterTeam{"CharacterTeam"};

    static inline ServiceSlot<ScreenManager> Screen{"Screen"};  // the stack of screens and popups
    static inline ServiceSlot<PopupSystem> Popup{"Popup"};      // the layer of the popups
    static inline ServiceSlot<PopupBackground> Background{"Background"};
    static inline ServiceSlot<PopupSplash> SplashScreen{"SplashScreen"};
    static inline ServiceSlot<bingo::Navigation> Navigation{"Navigation"};
    // Opens web pages, stores and emails outside the game.
    static inline ServiceSlot<bingo::Desktop> Desktop{"Desktop"};

    static inline ServiceSlot<bingo::BehaviourData> BehaviourData{"BehaviourData"};
    static inline ServiceSlot<BingoGame> Game{"Game"};  // the match; there is only one at a time
    static inline ServiceSlot<bingo::PowerPlayManager> PowerPlayManager{"PowerPlayManager"};
    static inline ServiceSlot<BingoSceneGameplay> SceneGameplay{"SceneGameplay"};  // the scene of the match

    static inline ServiceSlot<BingoAnalyticsManager> Analytics{"Analytics"};
    static inline ServiceSlot<BingoFirebase> Firebase{"Firebase"};
    static inline ServiceSlot<BingoFacebookAnalytics> FacebookAnalytics{"FacebookAnalytics"};
    static inline ServiceSlot<BingoFyber> Fyber{"Fyber"};

    static inline ServiceSlot<ServiceSocial> Social{"Social"};
    static inline ServiceSlot<ServiceSocialUser> SocialUser{"SocialUser"};
    static inline ServiceSlot<ServiceSocialPlatform> SocialPlatform{"SocialPlatform"};
    static inline ServiceSlot<ServiceLeaderboard> Leaderboard{"Leaderboard"};

    static inline ServiceSlot<bingo::IapManager> IapManager{"IapManager"};
    static inline ServiceSlot<ServicePurchasing> Purchasing{"Purchasing"};
    static inline ServiceSlot<PurchaseOfferManager> OfferManager{"OfferManager"};
    static inline ServiceSlot<ServiceStyle> Style{"Style"};

    static inline ServiceSlot<BingoTutorialManager> Tutorial{"Tutorial"};
    static inline ServiceSlot<GameplayTipManager> GameplayTip{"GameplayTip"};
    static inline ServiceSlot<BingoGachaManager> BnGachaManager{"BnGachaManager"};
    static inline ServiceSlot<ServiceGifting> Gifting{"Gifting"};
    static inline ServiceSlot<ServiceNewsfeed> Newsfeed{"Newsfeed"};
    static inline ServiceSlot<DailyRewardsController> DailyRewards{"DailyRewards"};
    static inline ServiceSlot<BonusRewardsController> BonusRewards{"BonusRewards"};
    static inline ServiceSlot<ServiceBankedReward> BankedReward{"BankedReward"};
    static inline ServiceSlot<bingo::ChallengeManager> ChallengeManager{"ChallengeManager"};

    static inline ServiceSlot<BingoSceneMapStory> SceneMapStory{"SceneMapStory"};
    static inline ServiceSlot<bingo::JumpToManager> JumpToManager{"JumpToManager"};
    static inline ServiceSlot<ServiceGameEvent> GameEvent{"GameEvent"};
    static inline ServiceSlot<BingoSceneMapEvent> SceneMapEvent{"SceneMapEvent"};
};

// A service that fills its slot while this object lives. If the service's constructor throws, the new
// exception names the slot.
//
//     Registered<EventBus> bus{BingoService::EventBus};
//     Registered<RoutineRunner&, RoutineRunner> async{BingoService::Async, scene.Routines};  // not owned
template <class T, class Interface = T>
class Registered {
  public:
    template <class... Arguments>
    explicit Registered(ServiceSlot<Interface>& slot, Arguments&&... arguments) try
        : _slot(slot), _service(std::forward<Arguments>(arguments)...) {
        _slot = &_service;
    } catch (const std::exception& error) {
        ThrowNoService(slot.Name(), error);
    }
    Registered(const Registered&) = delete;
    ~Registered() { _slot = nullptr; }

    T& operator*() { return _service; }
    auto operator->() { return &_service; }

  private:
    ServiceSlot<Interface>& _slot;
    T _service;
};

template <class T>
T& ServiceSlot<T>::operator*() const {
    if (!_service)
        ThrowEmptySlot(_name);
    return *_service;
}

}  // namespace bingo
