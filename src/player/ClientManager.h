#pragma once
#include <set>

#include "online/clients/AccountClient.h"
#include "player/LumoSocial.h"

namespace bingo {

class BingoPreferences;
class CredentialStore;
class HealthcheckClient;
class ImageLibClient;
class InvitationClient;
class RelationClient;
class RelationManager;
class SocialClient;
struct BingoClient;
struct HealthcheckResponse;

// An account to which this device can log in.
struct StoredAccount {
    // The services that the account belongs to, see RequestFactory. Absent if an older version saved it,
    // until its next login.
    Text Service;
    Text UserId;
    Text Secret;
    Text NetworkId;  // the social identity that the player has linked in this account
};

// The player's account, remembered between runs. Logs in to it or creates one, switches to another account,
// and links external identities to it. It has no UI: each request ends in one of its callbacks, which may be
// empty.
//
// No account is ever forgotten, even if refused: a guest's secret is the only key to the progress.
class ClientManager {
  public:
    template <class Response>
    using OnSuccess = std::function<void(const Response& response)>;
    using OnFailure = std::function<void(ApplicationCode code)>;

    static constexpr auto UserIdKey = "account.userid";         // a preference: the last player
    static constexpr auto AccountSecretKey = "account.secret";  // a credential: all accounts

    ClientManager(LumoSocial& social, const BingoClient& clients, BingoPreferences& preferences,
                  CredentialStore& credentials);

    bingo::HealthcheckClient& HealthcheckClient;
    AccountClient& AccountsClient;
    bingo::SocialClient& SocialClient;

    // Null in the game, which doesn't use these clients. A caller that does sets them, and keeps ownership.
    bingo::RelationClient* RelationClient = nullptr;
    bingo::InvitationClient* InvitationClient = nullptr;
    bingo::ImageLibClient* ImageLibClient = nullptr;
    std::map<std::uint8_t, std::int32_t> RelationDict;
    std::vector<RelationManager*> RelationManagers;

    // Return this device's account at the configured services; empty if there is none.
    std::string StoredUserId() const;
    std::string StoredUserSecret() const;
    // Skips the stored account in favour of the next one, but only in this run: the services may have refused
    // it by mistake. Returns false if there was no account to skip.
    bool PassOverStoredAccount();

    // The login to the stored account needs a salt, which the health check fetches.
    bool HasSalt() const;
    void Healthcheck(Text clientType, Text clientVersion, OnSuccess<HealthcheckResponse> onSuccess,
                     OnFailure onFailure);

    // A refusal is a response too: check its result. After "Success" the account is the stored one. Switching
    // to another account by e-mail also logs out of the social network.
    void Login(OnSuccess<LoginResponse> onSuccess, OnFailure onFailure);  // to the stored or a new account
    void SwitchAccountByEmail(Text email, Text password, OnSuccess<LoginResponse> onSuccess,
                              OnFailure onFailure);
    void SwitchAccountByExternalIdentityProvider(Text provider, Text id, Text token,
                                                 OnSuccess<LoginResponse> onSuccess, OnFailure onFailure);

    bool IsLoggedIn() const { return !LoginUserId().empty(); }
    const UserDto& LoginUser() const;  // empty while nobody is logged in
    const Text& LoginUserId() const { return LoginUser().id; }
    const Text& LoginUserEmail() const { return LoginUser().email; }
    const Text& LoginUserDisplayName() const { return LoginUser().displayName; }

    void LinkAccount(WrapperType type, Text id, Text token, bool allowMove,
                     OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure);
    void LinkAccount(Text email, Text password, Text displayName, bool allowMove,
                     OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure);
    void LinkAccount(Text displayName, Text provider, Text id, Text token, bool allowMove,
                     OnSuccess<LinkExternalIdentityResponse> onSuccess, OnFailure onFailure);
    void UnlinkAccount(WrapperType type, OnSuccess<UnlinkExternalIdentityResponse> onSuccess,
                       OnFailure onFailure);
    void UnlinkAccount(WrapperType type, Text id, OnSuccess<UnlinkExternalIdentityResponse> onSuccess,
                       OnFailure onFailure);
    bool IsLinkedWithWrapper() const;  // with any social network or e-mail address
    bool IsLinkedWithWrapper(WrapperType type) const { return !GetLinkedSocialId(type).IsAbsent(); }
    Text GetLinkedSocialId(WrapperType type) const;

    // Asks which friends play. Without friends, neither callback is called.
    void ReportFriends(const List<LumoFriend>& friends,
                       OnSuccess<UserInfoByExternalIdentityResponse> onSuccess, OnFailure onFailure);
    List<ExternalIdentityDto> FriendsList;  // grows with each response

  private:
    using Store = std::function<void(const StoredAccount& account)>;
    void LogInBy(ServiceRequest<LoginResponse> request, Store store, OnSuccess<LoginResponse> onSuccess,
                 OnFailure onFailure);
    void LoadAccounts();
    bool SaveAccounts();
    const StoredAccount* FindStored() const;
    StoredAccount* FindStored() { return const_cast<StoredAccount*>(std::as_const(*this).FindStored()); }
    void PutFirst(const StoredAccount& account);
    void SetNetworkId(const Text& id);
    void LeaveNetwork();

    LumoSocial& _lumoSocial;
    BingoPreferences& _preferences;
    CredentialStore& _credentials;
    List<StoredAccount> _accounts;   // for each service, the first that isn't refused is used
    std::set<std::string> _refused;  // secrets refused in this run
};

}  // namespace bingo
