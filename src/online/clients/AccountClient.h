#pragma once
#include "online/records/Account.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class ClientCache;
class RequestFactory;

// Makes accounts and logs in to them. Each login begins the session in which all later requests travel; one
// that fails leaves everything as it was.
class AccountClient {
  public:
    using Authentications = List<ExternalAuthentication>;

    // A cache is told of each login, and is that user's from then on.
    explicit AccountClient(RequestFactory& factory, ClientCache* cache = nullptr)
        : _factory(factory), _cache(cache) {}
    AccountClient(const AccountClient&) = delete;

    // The health check brings the salt for the next proof, a login the one after it. Both outlive a logout.
    void UpdateUserSalt(Text userId, Text salt);
    const Text& NextUserId() const { return _nextUserId; }
    const Text& NextSalt() const { return _nextSalt; }

    ServiceRequest<bingo::LoginResponse> CreateUser(Text displayName, Authentications externalAuthentications,
                                                    bool forceMove);
    // Sends a proof in place of the secret. Throws when the salt is another user's.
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
    void SetPerCallAuthenticator(Text externalAuthProvider, Text uid, Text token);  // in place of a session
    ServiceRequest<NoResponse> Logout();  // leaves the authenticator

    const std::string& ServiceName() const;  // whose accounts these are: see RequestFactory

    // Whether an answer says "Success" and brings all that this takes: user, session and secret.
    static bool IsLogin(const bingo::LoginResponse& response);

    // Who is logged in. Null, absent and empty while nobody is.
    const bingo::LoginResponse* LoginResponse() const { return _login ? &*_login : nullptr; }
    Text AccountSecret() const;
    List<ExternalIdentityDto> ExternalIdentities() const;

    // What became of each identity or name is for the caller to read.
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
