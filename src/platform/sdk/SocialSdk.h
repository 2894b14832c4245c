#pragma once
#include <functional>

#include "foundation/fields/Value.h"

namespace bingo {

struct AccessToken {
    std::string UserId;
    std::string TokenString;  // secret: must not be logged
};

// The result of a call to a social network.
struct SocialResult {
    bool Cancelled = false;  // by the player
    std::string Error;
    std::string RawResult;             // JSON, or the content of a picture file
    std::optional<AccessToken> Token;  // of a login
    std::string RequestId;             // of an app request

    bool IsSuccess() const { return !Cancelled && Error.empty(); }
};

// A post on a wall.
struct FeedPost {
    std::string ToId;  // empty for the player's own wall
    std::string Link, LinkName, LinkCaption, LinkDescription;
    std::string Picture;  // its URL
    std::string MediaSource;
};

// A message that invites friends to the game.
struct AppRequest {
    std::string Message;
    List<Text> To;       // if empty, everyone who passes the filters
    List<Text> Filters;  // "app_non_users", "app_users" or "all"
    List<Text> ExcludeIds;
    std::optional<std::int32_t> MaxRecipients;
    std::string Data;  // passed on unread
    std::string Title;
};

// A social network. Each callback is called once, even if the network is silent, on the main thread, and
// never within the call. The game's services must be able to check its tokens, and to find friends and
// invitations: see server/SocialNetwork.h.
class ISocialSdk {
  public:
    using Parameters = Map<std::string, Value>;
    using OnResult = std::function<void(const SocialResult& result)>;

    virtual ~ISocialSdk() = default;
    virtual bool IsInitialized() const = 0;
    // May be called more than once. Each call gets its callback. From then on IsInitialized must return true,
    // even without a connection: otherwise the player can't log in.
    virtual void Init(std::function<void()> onInitialized) = 0;
    virtual void ActivateApp() = 0;  // may be called more than once

    virtual void LogIn(const std::vector<std::string>& readPermissions, OnResult onResult) = 0;
    virtual void LogOut() = 0;
    // Returns nothing once the token has expired or was refused, so that the game logs in again.
    virtual std::optional<AccessToken> GetCurrentToken() const = 0;
    bool IsLoggedIn() const { return GetCurrentToken().has_value(); }

    // Queries a graph path, such as "/me?fields=id", or the URL of a next page. Returns JSON for one of the
    // records in online/records/FacebookGraph.h. Ids must be texts. A network that doesn't list whom to
    // invite must return an empty list, because an error is shown to the player.
    //
    // Pictures need no login. To be shown, they must be PNG or JPEG, and have exactly the size in the query,
    // even if they come from a URL in the response.
    virtual void GetGraph(const std::string& query, OnResult onResult) = 0;

    // Both ask the player to confirm first.
    virtual void FeedShare(const FeedPost& post, OnResult onResult) = 0;
    virtual void SendAppRequest(const AppRequest& request, OnResult onResult) = 0;

    // Report events for the social network's statistics.
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void LogPurchase(float price, const std::string& currency, const Parameters& parameters) = 0;
};

}  // namespace bingo
