#include "online/spare/relations/RelationClient.h"

#include <fmt/format.h>

#include "online/request/MockServiceRequest.h"
#include "online/request/RequestFactory.h"

namespace bingo {

RelationClient::RelationClient(RequestFactory& factory, InvitationClient& invitations,
                               ClientCache* persistentCache)
    : _factory(factory), _invitations(invitations), _cache(persistentCache, "Relation") {
    _invitations.AddInvitationOutputHandler("core_friend", *this);
    _invitations.AddInvitationOutputHandler("core_group", *this);
}

RelationClient::~RelationClient() {
    _invitations.RemoveInvitationOutputHandler(*this);
}

void RelationClient::Start(const RelationGetAllResponse& response) {
    if (!IsSuccessful(response))
        return;
    RelationCache::Limits limits;
    for (const RelationLimit& limit : response.relationLimits)
        limits[limit.relationType] = limit.max;
    _cache.Start(response.relations, limits, response.cacheHashes);
}

ServiceRequest<RelationGetAllTypeResponse> RelationClient::RefreshAllOfType(std::int64_t relationTypeId) {
    return _factory.Call(RelationGetAllTypeRequest{relationTypeId})
        .WithSuccessHandler(_life.Tie([this, relationTypeId](const RelationGetAllTypeResponse& response) {
            if (IsSuccessful(response))
                _cache.RefreshType(relationTypeId, response.relations, response.relationLimit);
        }));
}

ServiceRequest<RelationAddResponse> RelationClient::Add(std::int64_t destUserId,
                                                        std::int64_t relationTypeId) {
    const std::int64_t count = std::ssize(GetRelations(relationTypeId));
    const std::int64_t limit = GetRelationLimit(relationTypeId);
    if (count >= limit)
        return MockServiceRequest<RelationAddResponse>().WithMockSuccess(
            {{RelationResponseStatus::Failure_RelationOverflow,
              fmt::format("Relation not sent because RelationCache says user is over the limit for the "
                          "relationType[id:{}] ({} out of {})",
                          relationTypeId, count, limit)}});

    return _factory.Call(RelationAddRequest{destUserId, relationTypeId})
        .WithSuccessHandler(_life.Tie([this](const RelationAddResponse& response) {
            if (!IsSuccessful(response))
                return;
            _cache.AddOrUpdate(response.addedRelations);
            for (const InvitationDto& invitation : response.sentInvitations)
                _invitations.OnInvitationReceived(invitation);
        }));
}

ServiceRequest<RelationRemoveResponse> RelationClient::Remove(std::int64_t id) {
    return _factory.Call(RelationRemoveRequest{id})
        .WithSuccessHandler(_life.Tie([this](const RelationRemoveResponse& response) {
            if (IsSuccessful(response) && response.deletedRelation)
                _cache.Remove(*response.deletedRelation);
        }));
}

void RelationClient::HandleInvitationOutput(const Text& output) {
    if (output.empty())
        return;
    try {
        _cache.AddOrUpdate(FromJson<List<RelationDto>>(output));
    } catch (const std::exception&) {
        LogWarning("The response to an invitation is not a list of relations; going on without it");
    }
}

}  // namespace bingo
