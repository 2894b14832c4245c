#pragma once
#include "online/records/TextConstants.h"
#include "online/records/UserDto.h"
#include "online/request/Route.h"

namespace bingo {

ENUM(InvitationStatus, Pending, Accepted, Rejected, Cancelled, Expired)
ENUM(InvitationResponseStatus, Success, Failure, Failure_NotPending, Failure_Expired, Failure_AlreadyExists,
     Failure_InvitationOverflow)
ENUM(InvitationCoreTypes, generic, Friend, Blacklist, Group)

struct InvitationDto {
    std::int64_t id = 0;
    Text invitationTypeName;
    std::shared_ptr<UserDto> src_user;
    std::shared_ptr<UserDto> dest_user;
    Date sentTime;
    Date expiryTime;
    Text secret;
    Text meta;
    std::int64_t invitationType = 0;
    InvitationStatus status = InvitationStatus::Pending;
};
// The result of an invitation, such as new relations.
struct InvitationHandlerOutput {
    std::int64_t invitationId = 0;
    Text output;
};
struct InvitationLimit {
    std::int64_t invitationType = 0;
    std::int64_t max = 0;  // of pending invitations
};

struct InvitationResponseBase {
    InvitationResponseStatus responseStatus = InvitationResponseStatus::Success;
    Text debug;
};

struct InvitationGetResponse : InvitationResponseBase {
    Map<std::string, Text> cacheHashes;
    List<InvitationDto> invites;  // absent if unchanged since the sent hashes
    List<InvitationHandlerOutput> invitationHandlerOutputs;
    List<InvitationLimit> invitationLimits;
};
struct InvitationGetRequest {
    using Route = Post<"/inviteget", InvitationGetResponse>;
    Map<std::string, Text> cacheHashes;
};

struct InvitationSendResponse : InvitationResponseBase {
    std::shared_ptr<InvitationDto> sentInvite;
};
struct InvitationSendRequest {
    using Route = Post<"/invitesend", InvitationSendResponse>;
    std::int64_t dest_user_id = 0;
    std::int64_t invitationType_id = 0;
};

struct InvitationCancelResponse : InvitationResponseBase {
    std::shared_ptr<InvitationDto> canceled;
    std::shared_ptr<InvitationHandlerOutput> invitationHandlerOutput;
};
struct InvitationCancelRequest {
    using Route = Post<"/invitecancel", InvitationCancelResponse>;
    std::int64_t id = 0;
};

struct InvitationSetStatusResponse : InvitationResponseBase {
    std::shared_ptr<InvitationDto> altered;
    std::shared_ptr<InvitationHandlerOutput> invitationHandlerOutput;
};
struct InvitationSetStatusRequest {
    using Route = Post<"/invitesetstatus", InvitationSetStatusResponse>;
    std::int64_t id = 0;
    InvitationStatus status = InvitationStatus::Pending;
};

// For administrators.

TEXTS(SetUserInvitationLimitsAdminResult, Success, Failure);
TEXTS(SetUserInvitationPolicyAdminResult, Success, Failure);

struct InvitationUserPolicyAdminDto {
    Text id;
    Text userId;
    Text invitationTypeId;
    Text max;
};
struct InvitationSetUserLimitsAdminResponse {
    struct SetUserPolicyAdminResponse {
        std::shared_ptr<InvitationUserPolicyAdminDto> invitationUserPolicy;
        Text result;
    };
    List<SetUserPolicyAdminResponse> userPolicyResults;
    Text result;
    Text debug;
};
struct InvitationSetUserLimitsAdminRequest {
    using Route = Post<"/invitesetlimit", InvitationSetUserLimitsAdminResponse, Access::Admin>;
    Text userId;
    List<Text> invitationTypeIds;
    List<Text> max;  // one for each invitation type
};

}  // namespace bingo
