#pragma once

namespace bingo {

// A service that is started by Init.
class IService {
  public:
    virtual ~IService() = default;
    virtual void Init() = 0;  // further calls do nothing, unless the service says otherwise
    virtual void Deinit() = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsStarted() const { return IsInitialized(); }
    virtual bool IsAvailable() const = 0;  // whether the feature may be used now
};

}  // namespace bingo
