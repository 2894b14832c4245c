#pragma once
#include "online/records/Invitation.h"
#include "online/spare/Lifeline.h"
#include "online/spare/relations/CacheByType.h"

namespace bingo {

class RequestFactory;

using InvitationCache = CacheByType<InvitationDto, &InvitationDto::invitationType>;

// Is told what came of an invitation, in a text that only he understands.
class IInvitationOutputHandler {
  public:
    virtual ~IInvitationOutputHandler() = default;
    virtual void HandleInvitationOutput(const Text& output) = 0;
};

// The invitations that the player has sent and received. An answer that is no Success leaves them as they
// are, and reaches the caller all the same.
class InvitationClient {
  public:
    InvitationClient(RequestFactory& factory, ClientCache* persistentCache)
        : _factory(factory), _cache(persistentCache, "Invitation") {}

    ServiceRequest<InvitationGetResponse> RefreshAll();
    void Start(const InvitationGetResponse& response);

    // Refused at once when as many are pending as the limit allows. Those that he received count too.
    ServiceRequest<InvitationSendResponse> Send(std::int64_t destUserId, std::int64_t invitationTypeId);
    ServiceRequest<InvitationCancelResponse> Cancel(std::int64_t invitationId);  // it stays, as cancelled
    ServiceRequest<InvitationSetStatusResponse> SetStatus(std::int64_t invitationId, InvitationStatus status);

    void AddInvitationOutputHandler(const std::string& typeName, IInvitationOutputHandler& handler);
    void RemoveInvitationOutputHandler(const IInvitationOutputHandler& handler);  // for all types
    std::vector<InvitationDto> GetInvitationsHandledBy(const IInvitationOutputHandler& handler) const;

    // For what is heard of in another way.
    void OnInvitationReceived(const InvitationDto& invitation) { _cache.AddOrUpdate(invitation); }
    void OnInvitationRemoved(const InvitationDto& invitation) { _cache.Remove(invitation); }
    void OnInvitationLimitChanged(std::int64_t type, std::int64_t limit) { _cache.UpdateLimit(type, limit); }

    List<InvitationDto> GetInvitations(std::int64_t type) const { return _cache.OfType(type); }
    const InvitationCache::Groups& GetAllInvitations() const { return _cache.All(); }
    std::int64_t GetInvitationLimit(std::int64_t type) const { return _cache.Limit(type); }
    const InvitationDto* GetInvitation(std::int64_t id) const { return _cache.Find(id); }

  private:
    // Who hears of the invitations of a type.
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
