#pragma once
#include <functional>

#include "foundation/fields/Value.h"

namespace bingo {

struct AccessToken {
    std::string UserId;
    std::string TokenString;  // belongs in no log
};

// How a call to a social network has ended.
struct SocialResult {
    bool Cancelled = false;  // by the player
    std::string Error;
    std::string RawResult;             // JSON, or the file of a picture
    std::optional<AccessToken> Token;  // of a login
    std::string RequestId;             // of an app request

    bool IsSuccess() const { return !Cancelled && Error.empty(); }
};

// A post on a wall.
struct FeedPost {
    std::string ToId;  // empty: on his own
    std::string Link, LinkName, LinkCaption, LinkDescription;
    std::string Picture;  // its address
    std::string MediaSource;
};

// A message that asks friends into the game.
struct AppRequest {
    std::string Message;
    List<Text> To;       // nobody: those whom the filters let through
    List<Text> Filters;  // "app_non_users", "app_users" or "all"
    List<Text> ExcludeIds;
    std::optional<std::int32_t> MaxRecipients;
    std::string Data;  // travels with it, unread
    std::string Title;
};

// A social network. Each call is answered once, on the main thread, and never within the call.
class ISocialSdk {
  public:
    using Parameters = Map<std::string, Value>;
    using OnResult = std::function<void(const SocialResult& result)>;

    virtual ~ISocialSdk() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Init(std::function<void()> onInitialized) = 0;  // several may ask, and each is answered
    virtual void ActivateApp() = 0;

    virtual void LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) = 0;
    virtual void LogOut() = 0;
    virtual std::optional<AccessToken> GetCurrentToken() const = 0;
    bool IsLoggedIn() const { return GetCurrentToken().has_value(); }

    // A path of its graph, such as "/me?fields=id", or the address of a next page. A picture needs no login.
    virtual void GetGraph(const std::string& query, OnResult onResult) = 0;

    // The player is asked first.
    virtual void FeedShare(const FeedPost& post, OnResult onResult) = 0;
    virtual void SendAppRequest(const AppRequest& request, OnResult onResult) = 0;

    // What it likes to know of the games that use it
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void LogPurchase(float price, const std::string& currency, const Parameters& parameters) = 0;
};

}  // namespace bingo
