#pragma once
#include <set>

#include "app/ISocialUser.h"
#include "app/scene/IService.h"
#include "foundation/Event.h"
#include "foundation/Random.h"
#include "foundation/Routine.h"
#include "online/records/FacebookGraph.h"
#include "social/faces/AvatarCollection.h"

namespace bingo {

class BingoPreferences;
class ServiceCoppa;
struct BnEventLeaderboardDto;
struct ExternalIdentityDto;

struct OnLeaderboardNamed {};  // sent when the names on an event's leaderboard have arrived

// The result of a friend picker.
struct SocialUserSelectResults {
    std::vector<SocialUser> SelectedUsers;
    std::int64_t ContextItemDefId = 0;  // the item that they were chosen for
};

// The lists of other players, and their faces. A complete response replaces the whole list, so rows keep
// copies of their users. Nothing is fetched for a child.
class ServiceSocialUser : public IService {
  public:
    using Users = std::vector<SocialUser>;
    using GraphMap = XDictionary<std::string, FBFriendData>;  // by social id, as sent by the social network

    ServiceSocialUser(ISocialSdk& sdk, CallHelper& calls, const ServiceCoppa& ageCheck,
                      BingoPreferences& preferences);

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;
    void Tick();

    // The friends who have an account in the game, with its id and name.
    const Users& GetSocialUsersVerified() const { return _verified; }
    bool KnowsVerified() const { return _knowsVerified; }  // true if the list is complete and current
    std::optional<SocialUser> GetVerifiedFriend(std::int64_t userId) const;    // also finds the player
    Users GetVerifiedFriends(const std::vector<std::int64_t>& userIds) const;  // skips non-friends
    int GetPersistentVerifiedUserCount() const;  // as last known, also from an earlier run
    void SetPersistentVerifiedUserCount(int count);
    Event<> VerifiedChanged;

    // The lists as the social network has them, with first names. Here ZeltaUserId is only the position in
    // the list.
    const Users& GetSocialUsersFacebook() const { return _friends.People; }
    const Users& GetSocialUsersInvitable() const { return _invitable.People; }
    bool KnowsInvitable() const { return _invitable.IsKnown; }  // true even if nobody is left to invite
    bool IsLoadingInvitable() const { return _invitable.IsLoading; }
    const Users& GetSocialUsersEventLeaderboard() const { return _eventLeaderboard.People; }
    std::optional<SocialUser> GetSocialUserEventLeaderboard(std::string_view socialId) const;
    // Returns the invitable friends except `excludeIds`, at most "Social_InviteRetrieveMax", drawn at random.
    Users GetInvitableFriendsSubset(const std::set<std::string, std::less<>>& excludeIds = {});

    const GraphMap& FBFriendDataUserFriendMap() const { return _friends.Records; }
    const GraphMap& FBFriendDataUserInvitableMap() const { return _invitable.Records; }
    const GraphMap& FBFriendDataEventLeaderboardMap() const { return _eventLeaderboard.Records; }

    // Characters that appear as players, with ids like "C_3000". Their faces are in AvatarSocial.
    const Users& GetSocialUsersCharacter() const { return _characters; }
    void LoadCharacterAvatars();

    // The requests show no error. If a friend list can't be fetched, its users stay as they were, but their
    // FBFriendData may be missing.
    void RequestFacebookUsersFriends();  // then looks up which of them have an account
    void RequestFacebookUsersInvitable();
    void SetServerVerifiedUsers(const List<ExternalIdentityDto>& identities);
    // Without a board, or if the request fails, the list becomes empty. It stays as it was if the player
    // isn't logged in to the social network.
    Routine<> RequestEventLeaderboardUsers(std::int64_t eventId,
                                           std::shared_ptr<const BnEventLeaderboardDto> board);
    Routine<GraphMap> RequestFacebookUsersFromIds(std::vector<std::string> socialIds);
    std::int64_t CurrentEventLeaderboardId = 0;

    // Call after an unlink. Also discards pending responses.
    void ForgetFriends();
    // Call after each login. Forgets the friends of another account, or of one that is no longer linked.
    void HandleOnLogin();

    // Faces
    AvatarCollection AvatarSocial;  // friends, the player, characters
    AvatarCollection AvatarInvitable;
    AvatarCollection AvatarOpponent;
    AvatarCollection AvatarEventLeaderboard;
    void ShowOwnFace(Texture& widget);  // a guest gets the default picture, not the anonymous one
    Text GetProfileAvatarUrlForUser(std::string_view socialId) const;
    static void RequestFacebookUserAvatar(AvatarCollection& collection, const std::string& socialId,
                                          Texture& widget, const std::string& avatarUrl = "");
    static void EnqueueFacebookUserAvatars(AvatarCollection& collection, const GraphMap& records,
                                           std::span<const std::string> socialIds);

  private:
    struct NetworkList {
        GraphMap Records;
        Users People;
        bool IsKnown = false;  // has been loaded since ForgetFriends
        bool IsLoading = false;
        int Query = 0;  // number of the latest request; only its response is used

        int BeginQuery();
        void Rebuild();
    };
    bool CanAskNetwork() const;
    void RequestList(NetworkList& list, const std::string& path, std::function<void()> onComplete);
    void ReportFriends();

    ISocialSdk& _sdk;
    const ServiceCoppa& _ageCheck;
    BingoPreferences& _preferences;
    NetworkList _friends, _invitable, _eventLeaderboard;
    Users _verified, _characters;
    bool _knowsVerified = false;
    SystemRandom _random;
    bool _isInitialized = false;
};

}  // namespace bingo
