#include "online/records/Relation.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(RelationDto, id, src_user, dest_user, relationType, meta)
FIELDS(RelationLimit, relationType, max)
FIELDS(RelationPolicy, relationType, max, isInviteReq)
FIELDS(RelationInvitationPayload, typeName, tag)
FIELDS(RelationResponseBase, responseStatus, debug)
FIELDS(RelationGetAllResponse, BASE(RelationResponseBase), cacheHashes, relations, deletedRelations,
       relationLimits)
FIELDS(RelationGetAllRequest, cacheHashes)
FIELDS(RelationGetAllTypeResponse, BASE(RelationResponseBase), relations, deletedRelations, relationLimit)
FIELDS(RelationGetAllTypeRequest, relationType)
FIELDS(RelationAddResponse, BASE(RelationResponseBase), addedRelations, sentInvitations)
FIELDS(RelationAddRequest, dest_user, relationType)
FIELDS(RelationRemoveResponse, BASE(RelationResponseBase), deletedRelation)
FIELDS(RelationRemoveRequest, id)
FIELDS(RelationUserPolicyAdminDto, id, userId, relationTypeId, max)
FIELDS(RelationSetUserLimitsAdminResponse, userPolicyResults, result, debug)
FIELDS(RelationSetUserLimitsAdminResponse::SetUserPolicyAdminResponse, relationUserPolicy, result)
FIELDS(RelationSetUserLimitsAdminRequest, userId, relationTypeIds, max)
FIELDS(RelationGetAdminResponse, userId, relationTypes, relationEntries)
FIELDS(RelationGetAdminResponse::RelationType, name, id, limit, used)
FIELDS(RelationGetAdminResponse::RelationEntry, id, destUserId, relationTypeId, lastModifiedOn, meta)
FIELDS(RelationGetAdminRequest, userId)

}  // namespace bingo
