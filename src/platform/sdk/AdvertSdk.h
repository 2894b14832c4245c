#pragma once
#include <optional>
#include <string>

#include "foundation/Event.h"
#include "foundation/Routine.h"

namespace bingo {

struct StandInHost;

// A network of rewarded adverts. It never answers within the call.
class IAdvertSdk {
  public:
    // Which other networks it may ask, and how: two texts in JSON.
    struct Settings {
        std::string BundlesInfo;
        std::string BundlesConfig;
        int AdapterCount = 0;
    };
    // It loads nothing ahead until it is asked to, and tells the player of no reward.
    struct Account {
        std::string AppId;
        std::string UserId;
        std::string Token;
        std::string CurrencyId;  // in which a view is paid
    };
    enum class Offer { Available, NotAvailable, Failed };
    enum class Preloading { Start, Pause, Resume };
    using OnOffer = std::function<void(Offer offer, const std::string& ad)>;
    using OnFinished = std::function<void(const std::string& message)>;
    static constexpr auto Finished = "CLOSE_FINISHED", Aborted = "CLOSE_ABORTED", Error = "ERROR";

    virtual ~IAdvertSdk() = default;
    virtual void Configure(const Settings& settings) = 0;
    virtual void Start(const Account& account) = 0;
    virtual void Request(OnOffer onOffer) = 0;  // may never answer
    // One that was available. It always finishes, once.
    virtual void Play(const std::string& ad, std::function<void()> onStarted, OnFinished onFinished) = 0;
    virtual void SetPreloading(Preloading change) = 0;

    Event<std::string> NativeError;
};

// An advert that was watched to its end.
struct AdvertView {
    std::string UserId;
    std::string ViewId;  // no other has it
};

// Always has an advert, which is a card that counts five seconds. The setting "standin.Advert" makes it find
// "none", stay "silent", or end in an "error".
class AdvertStandIn : public IAdvertSdk {
  public:
    explicit AdvertStandIn(const StandInHost& host) : _host(host) {}

    // How a network would tell the game's server. The game hears of the advert's end when this is over, even
    // if it throws; so it must not wait for ever.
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
