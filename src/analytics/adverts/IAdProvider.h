#pragma once
#include <functional>
#include <string>

namespace bingo {

// How one attempt to watch an advert has ended.
struct WatchAdResult {
    static WatchAdResult Failure(std::string error) { return {.Error = std::move(error), .IsError = true}; }

    std::string Error;  // the key of a text; empty on success
    bool IsError = false;
    bool IsComplete = false;  // watched to its end
    int PauseCount = 0;
};

// Where PopupAd gets its advert. Each callback is called once, and may be empty.
class IAdProvider {
  public:
    using OnAnswer = std::function<void(bool)>;
    using OnResult = std::function<void(const WatchAdResult& result)>;

    virtual ~IAdProvider() = default;
    virtual bool IsAdPlaying() const = 0;
    virtual bool IsAdMediating() const = 0;
    virtual bool IsAdAvailable() const = 0;
    virtual void Mediate(OnAnswer callback = {}) = 0;  // gets one ready, and tells whether there is one
    virtual void Play(OnResult callback) = 0;
};

}  // namespace bingo
