#pragma once
#include <functional>
#include <string>

namespace bingo {

// The result of an attempt to watch an advert.
struct WatchAdResult {
    static WatchAdResult Failure(std::string error) { return {.Error = std::move(error), .IsError = true}; }

    std::string Error;  // the key of a message; empty on success
    bool IsError = false;
    bool IsComplete = false;  // watched to its end
    int PauseCount = 0;
};

// A source of adverts for PopupAd. Each callback is called once, and may be empty.
class IAdProvider {
  public:
    using OnMediated = std::function<void(bool)>;
    using OnResult = std::function<void(const WatchAdResult& result)>;

    virtual ~IAdProvider() = default;
    virtual bool IsAdPlaying() const = 0;
    virtual bool IsAdMediating() const = 0;
    virtual bool IsAdAvailable() const = 0;
    virtual void Mediate(OnMediated callback = {}) = 0;  // loads an advert; passes whether there is one
    virtual void Play(OnResult callback) = 0;
};

}  // namespace bingo
