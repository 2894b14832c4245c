#pragma once
#include "online/records/Account.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// Creates accounts and logs in. A successful login starts the session for all later requests; a failed one
// changes nothing.
class AccountClient {
  public:
    using Authentications = List<ExternalAuthentication>;

    // If given, the cache switches to the user of each login.
    explicit AccountClient(RequestFactory& factory, ClientCache* cache = nullptr)
        : _factory(factory), _cache(cache) {}
    AccountClient(const AccountClient&) = delete;

    // Sets the salt for the next login proof. It comes from the health check, then from each login, and is
    // kept after a logout.
    void UpdateUserSalt(Text userId, Text salt);
    const Text& NextUserId() const { return _nextUserId; }
    const Text& NextSalt() const { return _nextSalt; }

    ServiceRequest<bingo::LoginResponse> CreateUser(Text displayName, Authentications externalAuthentications,
                                                    bool forceMove);
    // Sends a proof instead of the secret. Throws if the salt belongs to another user.
    ServiceRequest<bingo::LoginResponse> Login(Text userId, Text accountSecret, Authentications authToLink);
    ServiceRequest<bingo::LoginResponse> LoginByEmail(Text email, Text password, Authentications authToLink);
    ServiceRequest<bingo::LoginResponse> LoginWithExternalIdentityProvider(Text provider, Text externalUserId,
                                                                           Text authToken,
                                                                           bool createAccountIfNotExists,
                                                                           Authentications authToLink);
    ServiceRequest<bingo::LoginResponse> ResolveLoginWithExternalIdentityProvider(Text provider,
                                                                                  Text externalUserId,
                                                                                  Text authToken,
                                                                                  Text accountSecret);
    // Makes later requests identify the user by this token instead of a session.
    void SetPerCallAuthenticator(Text externalAuthProvider, Text uid, Text token);
    ServiceRequest<NoResponse> Logout();  // keeps the authenticator

    const std::string& ServiceName() const;  // see RequestFactory

    // Returns true if the response is successful, and contains a user, a session and a secret.
    static bool IsLogin(const bingo::LoginResponse& response);

    // The current login. Null, absent and empty if nobody is logged in.
    const bingo::LoginResponse* LoginResponse() const { return _login ? &*_login : nullptr; }
    Text AccountSecret() const;
    List<ExternalIdentityDto> ExternalIdentities() const;

    // Callers must check the results for each identity or name in the response.
    ServiceRequest<LinkExternalIdentityResponse> LinkExternalIdentity(Text displayName,
                                                                      Authentications identities,
                                                                      bool allowMove);
    ServiceRequest<UnlinkExternalIdentityResponse> UnlinkExternalIdentity(
        List<ExternalIdentityLookup> identities);
    ServiceRequest<UpdateMeResponse> UpdateMe(const UpdateMeRequest& request);

    ServiceRequest<GetUserResponse> GetUserByEmail(Text email, Text password);
    ServiceRequest<NoResponse> ResetPassword(Text email);

  private:
    template <class Request>
    ServiceRequest<bingo::LoginResponse> CallToLogIn(const Request& request);
    template <class Request>
    auto CallToChangeUser(const Request& request);
    void OnLogin(const bingo::LoginResponse& response);

    RequestFactory& _factory;
    ClientCache* _cache;
    Text _nextUserId, _nextSalt;
    std::optional<bingo::LoginResponse> _login;
};

}  // namespace bingo
