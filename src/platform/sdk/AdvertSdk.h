#pragma once
#include <optional>
#include <string>

#include "foundation/Event.h"
#include "foundation/Routine.h"

namespace bingo {

struct StandInHost;

// A network of rewarded adverts. Callbacks run on the main thread, never within the call. The network itself
// reports each view to the game's services, with Account::UserId. There the game claims the reward after
// onFinished. If the report is late, it retries after the setting "Escrow_CheckDuration", in seconds, and
// again later.
class IAdvertSdk {
  public:
    // The other advert networks that this one may ask: two JSON texts about them, and their number.
    struct Settings {
        std::string BundlesInfo;
        std::string BundlesConfig;
        int AdapterCount = 0;
    };
    // The game's account at the advert network. An implementation must preload nothing before SetPreloading,
    // and never notify the player of a reward.
    struct Account {
        std::string AppId;
        std::string UserId;
        std::string Token;
        std::string CurrencyId;  // the currency of the reward
    };
    enum class Offer { Available, NotAvailable, Failed };
    enum class Preloading { Start, Pause, Resume };
    using OnOffer = std::function<void(Offer offer, const std::string& ad)>;
    using OnFinished = std::function<void(const std::string& message)>;
    static constexpr auto Finished = "CLOSE_FINISHED", Aborted = "CLOSE_ABORTED", Error = "ERROR";

    virtual ~IAdvertSdk() = default;
    virtual void Configure(const Settings& settings) = 0;
    virtual void Start(const Account& account) = 0;
    virtual void Request(OnOffer onOffer) = 0;  // may never call back
    // Plays an Available advert, perhaps hours after it was found. Always calls onFinished, once.
    virtual void Play(const std::string& ad, std::function<void()> onStarted, OnFinished onFinished) = 0;
    virtual void SetPreloading(Preloading change) = 0;

    Event<std::string> NativeError;
};

// An advert that was watched to its end.
struct AdvertView {
    std::string UserId;
    std::string ViewId;  // unique
};

// A stand-in whose only advert is a card that counts down five seconds. The setting "standin.Advert" makes it
// find "none", stay "silent", or end in an "error".
class AdvertStandIn : public IAdvertSdk {
  public:
    explicit AdvertStandIn(const StandInHost& host) : _host(host) {}

    // Reports a view to the game's server, as a network would. The game is notified of the advert's end only
    // after this, even if this throws; so this must not wait for ever.
    std::function<Routine<>(AdvertView view)> AnnounceView;

    void Configure(const Settings&) override {}
    void Start(const Account& account) override { _userId = account.UserId; }
    void Request(OnOffer onOffer) override;
    void Play(const std::string& ad, std::function<void()> onStarted, OnFinished onFinished) override;
    void SetPreloading(Preloading) override {}

  private:
    Routine<std::string> ShowCard();
    Routine<> Show(AdvertView view, OnFinished onFinished);

    const StandInHost& _host;
    std::string _userId;
};

}  // namespace bingo
