#include "online/clients/SocialClient.h"

#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<UserInfoByExternalIdentityResponse> SocialClient::ReportFriends(
    const List<ExternalIdentityLookup>& friends) {
    return _factory.Call(UserInfoByExternalIdentityRequest{friends});
}

}  // namespace bingo
