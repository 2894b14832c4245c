#pragma once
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

// The player's account. It remembers it from one run to the next, logs in to it or makes one, switches to
// another, and links it with who he is elsewhere. It shows nothing: each call ends in one of its callbacks,
// and those may be empty.
class ClientManager {
  public:
    template <class Answer>
    using OnSuccess = std::function<void(const Answer& answer)>;
    using OnFailure = std::function<void(ApplicationCode code)>;

    static constexpr auto UserIdKey = "account.userid";         // a preference
    static constexpr auto AccountSecretKey = "account.secret";  // a credential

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

    // The account of this device; empty when it has none.
    std::string StoredUserId() const;
    std::string StoredUserSecret() const;
    void ForgetStoredAccount();

    // Before the first login: it brings the salt.
    void Healthcheck(Text clientType, Text clientVersion, OnSuccess<HealthcheckResponse> onSuccess,
                     OnFailure onFailure);

    // A refusal is an answer too: look at its result. With "Success" the account is the stored one from now
    // on.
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
    void LogInBy(ServiceRequest<LoginResponse> request, OnSuccess<LoginResponse> onSuccess,
                 OnFailure onFailure);
    void StoreAccount(const std::string& userId, const std::string& secret);

    LumoSocial& _lumoSocial;
    BingoPreferences& _preferences;
    CredentialStore& _credentials;
};

}  // namespace bingo
