#pragma once
#include <map>

#include "foundation/Event.h"
#include "online/records/Relation.h"
#include "online/spare/Lifeline.h"

namespace bingo {

class ClientManager;

// The player's relations of one type. The game doesn't use them: its friends are those of the social
// networks. Without a RelationClient in the ClientManager, there are none.
class RelationManager {
  public:
    explicit RelationManager(const ClientManager& clientManager) : _clientManager(clientManager) {}

    void Initialize(std::uint8_t type);  // removes all listeners, and refreshes
    void RefreshFriends();               // changes nothing if refused or failed

    const std::map<std::string, UserInfo>& Friends() const { return _friends; }
    const std::map<std::int64_t, RelationDto>& FriendsToRelations() const { return _friendsToRelations; }
    const std::map<std::int64_t, RelationDto>& FriendRelations() const { return _friendRelations; }  // by id
    bool FriendsReceived() const { return _friendsReceived; }

    // Always empty: the InvitationClient has the invitations.
    const std::vector<InvitationDto>& InvitesFromMe() const { return _invitesFromMe; }
    const std::vector<InvitationDto>& InvitesToMe() const { return _invitesToMe; }
    bool IsUserInviteSent(const Text& userId) const;

    // A refresh notifies only the listeners that were added before it.
    Event<RelationGetAllTypeResponse> HandleRelationGetSuccessDispatch;
    Event<RelationRemoveResponse> HandleRelationRemoveSuccessDispatch;  // raise it after removing a relation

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
