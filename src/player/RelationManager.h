#pragma once
#include <map>

#include "foundation/Event.h"
#include "online/records/Relation.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class ClientManager;

// The player's relations of one type, by the user at their other end. The game makes none: its friends are
// those of the social networks. It asks the RelationClient of the account manager, if somebody put one there.
class RelationManager {
  public:
    explicit RelationManager(const ClientManager& clientManager) : _clientManager(clientManager) {}

    void Initialize(std::uint8_t type);  // drops all who listened before, and refreshes
    void RefreshFriends();               // a failure or a refusal leaves all as it was

    const std::map<std::string, UserInfo>& Friends() const { return _friends; }
    const std::map<std::int64_t, RelationDto>& FriendsToRelations() const { return _friendsToRelations; }
    const std::map<std::int64_t, RelationDto>& FriendRelations() const { return _friendRelations; }  // by id
    bool FriendsReceived() const { return _friendsReceived; }

    // Nothing fills these: invitations are with the InvitationClient.
    const std::vector<InvitationDto>& InvitesFromMe() const { return _invitesFromMe; }
    const std::vector<InvitationDto>& InvitesToMe() const { return _invitesToMe; }
    bool IsUserInviteSent(const Text& userId) const;

    Event<RelationGetAllTypeResponse> HandleRelationGetSuccessDispatch;  // for those there at the request
    Event<RelationRemoveResponse> HandleRelationRemoveSuccessDispatch;   // raised by whoever removes one

  private:
    void ForgetFriends();
    void OnRelationsArrived(const RelationGetAllTypeResponse& response);
    void OnRelationRemoved(const RelationRemoveResponse& response);
    std::optional<std::int64_t> FriendOf(const RelationDto& relation) const;

    const ClientManager& _clientManager;
    std::int64_t _relationType = 0;
    std::map<std::string, UserInfo> _friends;
    std::map<std::int64_t, RelationDto> _friendsToRelations;
    std::map<std::int64_t, RelationDto> _friendRelations;
    bool _friendsReceived = false;
    std::vector<InvitationDto> _invitesFromMe, _invitesToMe;
    Lifeline _life;
};

}  // namespace bingo
