#include "player/RelationManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "online/spare/relations/RelationClient.h"
#include "player/ClientManager.h"

namespace bingo {

void RelationManager::Initialize(std::uint8_t type) {
    _life.Cut();  // a pending response is for the previous type
    _relationType = type;
    ForgetFriends();
    HandleRelationGetSuccessDispatch = {};
    HandleRelationGetSuccessDispatch.Add({this, &RelationManager::OnRelationsArrived});
    HandleRelationRemoveSuccessDispatch = {};
    HandleRelationRemoveSuccessDispatch.Add({this, &RelationManager::OnRelationRemoved});
    RefreshFriends();
}

void RelationManager::RefreshFriends() {
    if (!_clientManager.RelationClient)
        return;
    _clientManager.RelationClient->RefreshAllOfType(_relationType)
        .WithSuccessHandler(_life.Tie(
            [listeners = HandleRelationGetSuccessDispatch](const RelationGetAllTypeResponse& response) {
                if (IsSuccessful(response))
                    listeners.Raise(response);
            }))
        .WithFailureHandler([](const RequestInfo&) { return true; })
        .Execute();
}

bool RelationManager::IsUserInviteSent(const Text& userId) const {
    return std::ranges::any_of(_invitesFromMe, [&](const InvitationDto& invitation) {
        return invitation.dest_user && invitation.dest_user->id == userId;
    });
}

void RelationManager::ForgetFriends() {
    _friends.clear();
    _friendsToRelations.clear();
    _friendRelations.clear();
}

void RelationManager::OnRelationsArrived(const RelationGetAllTypeResponse& response) {
    ForgetFriends();
    for (const RelationDto& relation : response.relations) {
        if (const std::optional<std::int64_t> userId = FriendOf(relation)) {
            _friends[relation.dest_user->id] = *relation.dest_user;
            _friendsToRelations[*userId] = relation;
            _friendRelations[relation.id] = relation;
        }
    }
    _friendsReceived = true;
}

void RelationManager::OnRelationRemoved(const RelationRemoveResponse& response) {
    if (!IsSuccessful(response) || !response.deletedRelation)
        return;
    if (const std::optional<std::int64_t> userId = FriendOf(*response.deletedRelation)) {
        _friends.erase(response.deletedRelation->dest_user->id);
        _friendsToRelations.erase(*userId);
        _friendRelations.erase(response.deletedRelation->id);
    }
}

// Returns the other user; absent for another type or an invalid relation.
std::optional<std::int64_t> RelationManager::FriendOf(const RelationDto& relation) const {
    if (relation.relationType != _relationType)
        return std::nullopt;
    const auto userId = relation.dest_user ? FromText<std::int64_t>(relation.dest_user->id) : std::nullopt;
    if (!userId)
        LogWarning(fmt::format("Relation {}: the id of its user is not a number; skipping it", relation.id));
    return userId;
}

}  // namespace bingo
