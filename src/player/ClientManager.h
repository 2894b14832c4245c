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
    Text Service;  // whose it is: see RequestFactory. Absent until its first login, if it is an old one
    Text UserId;
    Text Secret;
    Text NetworkId;  // who he is at the social network, as he has told us in this account
};

// The player's account. It remembers it from one run to the next, logs in to it or makes one, switches to
// another, and links it with who he is elsewhere. It shows nothing: each call ends in one of its callbacks,
// and those may be empty.
//
// Whatever the services say, no account is ever forgotten: its secret is the only key to the player's garden.
class ClientManager {
  public:
    template <class Answer>
    using OnSuccess = std::function<void(const Answer& answer)>;
    using OnFailure = std::function<void(ApplicationCode code)>;

    static constexpr auto UserIdKey = "account.userid";         // a preference: who has played last
    static constexpr auto AccountSecretKey = "account.secret";  // a credential: all accounts

    ClientManager(LumoSocial& social, const BingoClient& clients, BingoPreferences& preferences,
                  CredentialStore& credentials);

    bingo::HealthcheckClient& HealthcheckClient;
    AccountClient& AccountsClient;
    bingo::SocialClient& SocialClient;

    // For whoever takes one of the spare clients up, and owns it. The game leaves them empty.
    bingo::RelationClient* RelationClient = nullptr;
    bingo::InvitationClient* InvitationClient = nullptr;
    bingo::ImageLibClient* ImageLibClient = nullptr;
    std::map<std::uint8_t, std::int32_t> RelationDict;
    std::vector<RelationManager*> RelationManagers;

    // The account of this device, at the services that are configured; empty when it has none.
    std::string StoredUserId() const;
    std::string StoredUserSecret() const;
    // To the next one, or none. Since the services may be wrong, the next start tries this one first again.
    // False when there is none already.
    bool PassOverStoredAccount();

    // Before the login to the stored account: it brings the salt.
    bool HasSalt() const;
    void Healthcheck(Text clientType, Text clientVersion, OnSuccess<HealthcheckResponse> onSuccess,
                     OnFailure onFailure);

    // A refusal is an answer too: look at its result. With "Success" the account is the stored one from now
    // on. A switch ends the login at the social network, unless it was made by that.
    void Login(OnSuccess<LoginResponse> onSuccess, OnFailure onFailure);  // to the stored one, or a new one
    void SwitchAccountByEmail(Text email, Text password, OnSuccess<LoginResponse> onSuccess,
                              OnFailure onFailure);
    void SwitchAccountByExternalIdentityProvider(Text provider, Text id, Text token,
                                                 OnSuccess<LoginResponse> onSuccess, OnFailure onFailure);

    bool IsLoggedIn() const { return !LoginUserId().empty(); }
    const UserDto& LoginUser() const;  // all absent while nobody is logged in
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
    bool IsLinkedWithWrapper() const;  // with any, or with an e-mail address
    bool IsLinkedWithWrapper(WrapperType type) const { return !GetLinkedSocialId(type).IsAbsent(); }
    Text GetLinkedSocialId(WrapperType type) const;

    // Asks which of them play. Without friends neither callback is called.
    void ReportFriends(const List<LumoFriend>& friends,
                       OnSuccess<UserInfoByExternalIdentityResponse> onSuccess, OnFailure onFailure);
    List<ExternalIdentityDto> FriendsList;  // grows with each answer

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
    List<StoredAccount> _accounts;   // of each service the first one that it doesn't refuse is his
    std::set<std::string> _refused;  // in this run: their secrets
};

}  // namespace bingo
