#pragma once
#include <functional>

#include "foundation/fields/Fields.h"
#include "online/records/ExternalIdentity.h"

namespace bingo {

// A social network that knows the player. QuillmereSocial is our own: an e-mail address and a password.
ENUM(WrapperType, Undefined, QuillmereSocial, Facebook, GameCenter, GooglePlay)

// A player's identity at a social network.
struct AuthData {
    WrapperType wrapperType{};
    Text id;
    Text authToken;  // must not be logged
};
struct AccountData {
    WrapperType wrapperType{};
    Text id, name, first_name, email;
};

struct LumoFriend {
    WrapperType wrapperType{};
    Text socialID, name, first_name;
    Text url;  // of the picture
};

struct PostToWallData {
    Text friendID, link, linkName, picture, mediaSource, actionName, actionLink, reference;
    Map<std::string, List<Text>> properties;
};
struct SendMessageData {
    Text messageTitle, message;
    List<Text> friendIDs, excludeIds;
    Text data;  // any text, passed on with the request
    std::optional<std::int32_t> maxRecipients;
};
struct SendMessageReturnData {
    Text request;  // its id
    List<Text> to;
};

// One social network. Each operation calls back once, maybe within the call. Ignore the data if it failed.
class ILumoSocialWrapper {
  public:
    template <class... Payload>
    using Callback = std::function<void(bool isSuccess, const Payload&...)>;

    virtual ~ILumoSocialWrapper() = default;

    virtual WrapperType GetWrapperType() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual const AuthData* GetAuthData() const = 0;  // may be null or empty, like GetAccountData
    virtual const AccountData* GetAccountData() const = 0;

    virtual void Init(Callback<> callback) = 0;
    virtual void Login(Callback<std::string> callback) = 0;  // calls back with the player's id in the network
    virtual void Logout(Callback<> callback) = 0;
    virtual void RetrieveAccountData(Callback<AccountData> callback) = 0;
    virtual void RetrieveFriends(Callback<List<LumoFriend>> callback) = 0;
    virtual void RetrieveInvitableFriends(int limit, Callback<List<LumoFriend>> callback) = 0;
    virtual void PostToWall(const PostToWallData& post, Callback<> callback) = 0;
    virtual void SendMessageToFriend(const SendMessageData& message,
                                     Callback<SendMessageReturnData> callback) = 0;
    virtual void InviteFriends(const SendMessageData& message, Callback<> callback) = 0;
    virtual void Disconnect(Callback<> callback) = 0;  // may throw if unsupported
};

// A wrapper without a social network. After Init, every login succeeds. There are no friends, and callbacks
// are called at once.
class LumoSocialWrapper : public ILumoSocialWrapper {
  public:
    WrapperType GetWrapperType() const override { return WrapperType::Undefined; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsLoggedIn() const override { return _isLoggedIn; }
    const AuthData* GetAuthData() const override { return &_authData; }
    const AccountData* GetAccountData() const override { return &_accountData; }

    void Init(Callback<> callback) override;
    void Login(Callback<std::string> callback) override;
    void Logout(Callback<> callback) override;
    void RetrieveAccountData(Callback<AccountData> callback) override { callback(_isLoggedIn, _accountData); }
    void RetrieveFriends(Callback<List<LumoFriend>> callback) override { callback(_isLoggedIn, {}); }
    void RetrieveInvitableFriends(int, Callback<List<LumoFriend>> callback) override {
        callback(_isLoggedIn, {});
    }
    void PostToWall(const PostToWallData&, Callback<> callback) override { callback(_isLoggedIn); }
    void SendMessageToFriend(const SendMessageData&, Callback<SendMessageReturnData> callback) override {
        callback(_isLoggedIn, {});
    }
    void InviteFriends(const SendMessageData&, Callback<> callback) override { callback(_isLoggedIn); }
    void Disconnect(Callback<> callback) override { callback(true); }

  private:
    bool _isInitialized = false;
    bool _isLoggedIn = false;
    AuthData _authData;
    AccountData _accountData;
};

// The names by which the account service knows the social networks.
namespace LumoSocialWrapperExtensions {

const char* GetExternalIdentityProvider(WrapperType type);  // "Error" for Undefined
WrapperType GetWrapperType(std::string_view provider);
ExternalIdentityLookup ConvertToExternalIdentity(const LumoFriend& person);

}  // namespace LumoSocialWrapperExtensions
}  // namespace bingo
