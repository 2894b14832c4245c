#pragma once
#include "online/records/Relation.h"
#include "online/spare/relations/InvitationClient.h"

namespace bingo {

using RelationCache = CacheByType<RelationDto, &RelationDto::relationType>;

// The player's relations with others. The invitation client, which must outlive this one, reports the
// relations that result from invitations.
class RelationClient : public IInvitationOutputHandler {
  public:
    RelationClient(RequestFactory& factory, InvitationClient& invitations, ClientCache* persistentCache);
    ~RelationClient() override;

    void Start(const RelationGetAllResponse& response);
    ServiceRequest<RelationGetAllTypeResponse> RefreshAllOfType(std::int64_t relationTypeId);

    // Refuses without a request if the limit is reached, or unknown before Start. The services may send an
    // invitation instead of adding the relation.
    ServiceRequest<RelationAddResponse> Add(std::int64_t destUserId, std::int64_t relationTypeId);
    ServiceRequest<RelationRemoveResponse> Remove(std::int64_t id);

    // For changes that don't come from a response to this client.
    void OnRelationReceived(const RelationDto& relation) { _cache.AddOrUpdate(relation); }
    void OnRelationRemoved(const RelationDto& relation) { _cache.Remove(relation); }
    void OnRelationLimitChanged(std::int64_t type, std::int64_t limit) { _cache.UpdateLimit(type, limit); }
    void HandleInvitationOutput(const Text& output) override;

    List<RelationDto> GetRelations(std::int64_t type) const { return _cache.OfType(type); }
    const RelationCache::Groups& GetAllRelations() const { return _cache.All(); }
    const RelationDto* GetRelation(std::int64_t id) const { return _cache.Find(id); }
    std::int64_t GetRelationLimit(std::int64_t type) const { return _cache.Limit(type); }

  private:
    RequestFactory& _factory;
    InvitationClient& _invitations;
    RelationCache _cache;
    Lifeline _life;
};

inline bool IsSuccessful(const RelationResponseBase& response) {
    return response.responseStatus == RelationResponseStatus::Success;
}

}  // namespace bingo
