#pragma once
#include "online/records/Invitation.h"
#include "online/records/TextConstants.h"
#include "online/records/UserDto.h"
#include "online/request/Route.h"

namespace bingo {

// Relations between players, such as friendship. Some begin with an invitation.

ENUM(RelationResponseStatus, Success, Failure, Failure_AlreadyExists, Failure_AccessDenied,
     Failure_RelationOverflow)
ENUM(RelationBuiltinTypes, generic, Friend, Blacklist, Group)

struct RelationDto {
    std::int64_t id = 0;
    std::shared_ptr<UserInfo> src_user;
    std::shared_ptr<UserInfo> dest_user;
    std::int64_t relationType = 0;
    Text meta;
};
struct RelationLimit {
    std::int64_t relationType = 0;
    std::int64_t max = 0;
};
struct RelationPolicy {
    std::int64_t relationType = 0;
    std::int64_t max = 0;
    std::int32_t isInviteReq = 0;
};
struct RelationInvitationConsts {
    static constexpr auto TagValue = "relation";
};
struct RelationInvitationPayload {
    Text typeName;
    Text tag;  // RelationInvitationConsts::TagValue
};

struct RelationResponseBase {
    RelationResponseStatus responseStatus = RelationResponseStatus::Success;
    Text debug;
};

struct RelationGetAllResponse : RelationResponseBase {
    Map<std::string, Text> cacheHashes;
    List<RelationDto> relations;
    List<RelationDto> deletedRelations;
    List<RelationLimit> relationLimits;
};
struct RelationGetAllRequest {
    using Route = Post<"/relgetall", RelationGetAllResponse>;
    Map<std::string, Text> cacheHashes;
};

struct RelationGetAllTypeResponse : RelationResponseBase {
    List<RelationDto> relations;
    List<RelationDto> deletedRelations;
    std::int64_t relationLimit = 0;
};
struct RelationGetAllTypeRequest {
    using Route = Post<"/relgetalltype", RelationGetAllTypeResponse>;
    std::int64_t relationType = 0;
};

struct RelationAddResponse : RelationResponseBase {
    List<RelationDto> addedRelations;
    List<InvitationDto> sentInvitations;
};
struct RelationAddRequest {
    using Route = Post<"/reladd", RelationAddResponse>;
    std::int64_t dest_user = 0;
    std::int64_t relationType = 0;
};

struct RelationRemoveResponse : RelationResponseBase {
    std::shared_ptr<RelationDto> deletedRelation;
};
struct RelationRemoveRequest {
    using Route = Post<"/relremove", RelationRemoveResponse>;
    std::int64_t id = 0;
};

// For administrators.

TEXTS(SetUserRelationLimitsAdminResult, Success, Failure);
TEXTS(SetUserRelationPolicyAdminResult, Success, Failure);

struct RelationUserPolicyAdminDto {
    Text id;
    Text userId;
    Text relationTypeId;
    Text max;
};
struct RelationSetUserLimitsAdminResponse {
    struct SetUserPolicyAdminResponse {
        std::shared_ptr<RelationUserPolicyAdminDto> relationUserPolicy;
        Text result;
    };
    List<SetUserPolicyAdminResponse> userPolicyResults;
    Text result;
    Text debug;
};
struct RelationSetUserLimitsAdminRequest {
    using Route = Post<"/relsetlimit", RelationSetUserLimitsAdminResponse, Access::Admin>;
    Text userId;
    List<Text> relationTypeIds;
    List<Text> max;  // one for each relation type
};

struct RelationGetAdminResponse {
    struct RelationType {
        Text name;
        Text id;
        Text limit;
        Text used;
    };
    struct RelationEntry {
        Text id;
        Text destUserId;
        Text relationTypeId;
        Text lastModifiedOn;
        Text meta;
    };
    Text userId;
    List<RelationType> relationTypes;
    List<RelationEntry> relationEntries;
};
struct RelationGetAdminRequest {
    using Route = Post<"/adminrelget", RelationGetAdminResponse, Access::Open>;
    Text userId;
};

}  // namespace bingo
