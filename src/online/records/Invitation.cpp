#include "online/records/Invitation.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(InvitationDto, id, invitationTypeName, src_user, dest_user, sentTime, expiryTime, secret, meta,
       invitationType, status)
FIELDS(InvitationHandlerOutput, invitationId, output)
FIELDS(InvitationLimit, invitationType, max)
FIELDS(InvitationResponseBase, responseStatus, debug)
FIELDS(InvitationGetResponse, BASE(InvitationResponseBase), cacheHashes, invites, invitationHandlerOutputs,
       invitationLimits)
FIELDS(InvitationGetRequest, cacheHashes)
FIELDS(InvitationSendResponse, BASE(InvitationResponseBase), sentInvite)
FIELDS(InvitationSendRequest, dest_user_id, invitationType_id)
FIELDS(InvitationCancelResponse, BASE(InvitationResponseBase), canceled, invitationHandlerOutput)
FIELDS(InvitationCancelRequest, id)
FIELDS(InvitationSetStatusResponse, BASE(InvitationResponseBase), altered, invitationHandlerOutput)
FIELDS(InvitationSetStatusRequest, id, status)
FIELDS(InvitationUserPolicyAdminDto, id, userId, invitationTypeId, max)
FIELDS(InvitationSetUserLimitsAdminResponse, userPolicyResults, result, debug)
FIELDS(InvitationSetUserLimitsAdminResponse::SetUserPolicyAdminResponse, invitationUserPolicy, result)
FIELDS(InvitationSetUserLimitsAdminRequest, userId, invitationTypeIds, max)

}  // namespace bingo
