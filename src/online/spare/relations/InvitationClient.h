#pragma once
#include "online/records/Invitation.h"
#include "online/spare/Lifeline.h"
#include "online/spare/relations/CacheByType.h"

namespace bingo {

class RequestFactory;

using InvitationCache = CacheByType<InvitationDto, &InvitationDto::invitationType>;

// Handles the results of invitations. Their format depends on the type of invitation.
class IInvitationOutputHandler {
  public:
    virtual ~IInvitationOutputHandler() = default;
    virtual void HandleInvitationOutput(const Text& output) = 0;
};

// The invitations that the player has sent and received. A response other than Success doesn't change them,
// but still reaches the caller's success handlers.
class InvitationClient {
  public:
    InvitationClient(RequestFactory& factory, ClientCache* persistentCache)
        : _factory(factory), _cache(persistentCache, "Invitation") {}

    ServiceRequest<InvitationGetResponse> RefreshAll();
    void Start(const InvitationGetResponse& response);

    // Refuses without a request if the limit of pending invitations is reached. Received ones count, too.
    ServiceRequest<InvitationSendResponse> Send(std::int64_t destUserId, std::int64_t invitationTypeId);
    ServiceRequest<InvitationCancelResponse> Cancel(std::int64_t invitationId);  // keeps it as cancelled
    ServiceRequest<InvitationSetStatusResponse> SetStatus(std::int64_t invitationId, InvitationStatus status);

    void AddInvitationOutputHandler(const std::string& typeName, IInvitationOutputHandler& handler);
    void RemoveInvitationOutputHandler(const IInvitationOutputHandler& handler);  // for all types
    std::vector<InvitationDto> GetInvitationsHandledBy(const IInvitationOutputHandler& handler) const;

    // For changes that don't come from a response to this client.
    void OnInvitationReceived(const InvitationDto& invitation) { _cache.AddOrUpdate(invitation); }
    void OnInvitationRemoved(const InvitationDto& invitation) { _cache.Remove(invitation); }
    void OnInvitationLimitChanged(std::int64_t type, std::int64_t limit) { _cache.UpdateLimit(type, limit); }

    List<InvitationDto> GetInvitations(std::int64_t type) const { return _cache.OfType(type); }
    const InvitationCache::Groups& GetAllInvitations() const { return _cache.All(); }
    std::int64_t GetInvitationLimit(std::int64_t type) const { return _cache.Limit(type); }
    const InvitationDto* GetInvitation(std::int64_t id) const { return _cache.Find(id); }

  private:
    // A handler for the invitations of a type.
    struct Registration {
        std::string TypeName;
        IInvitationOutputHandler* Handler;
    };
    bool Handles(const IInvitationOutputHandler* handler, const std::string& typeName) const;
    void Dispatch(const InvitationHandlerOutput* output, const InvitationDto* invitation) const;

    RequestFactory& _factory;
    InvitationCache _cache;
    std::vector<Registration> _handlers;
    Lifeline _life;
};

}  // namespace bingo
