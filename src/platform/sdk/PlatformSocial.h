#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace bingo {

// The friends, leaderboards and achievements of the device's platform. No supported platform has them.
class IPlatformSocial {
  public:
    struct Profile {
        std::string Id;
        std::string UserName;
    };
    using OnDone = std::function<void(bool isSuccess)>;

    virtual ~IPlatformSocial() = default;
    virtual std::string GetLocalUserId() const = 0;  // empty if nobody is logged in
    virtual void LoadFriends(OnDone onDone) = 0;
    virtual std::vector<Profile> GetFriends() const = 0;  // as last loaded
    virtual void ReportScore(const std::string& boardId, std::int64_t score, OnDone onDone) = 0;
    virtual void ReportProgress(const std::string& achievementId, double percent, OnDone onDone) = 0;
};

}  // namespace bingo
