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

// What a picker of friends hands back.
struct SocialUserSelectResults {
    std::vector<SocialUser> SelectedUsers;
    std::int64_t ContextItemDefId = 0;  // for which they were chosen
};

// All lists of other players, and their faces. A list is replaced whole when its answer is complete, so a row
// keeps a copy of its user. For a child nothing is fetched.
class ServiceSocialUser : public IService {
  public:
    using Users = std::vector<SocialUser>;
    using GraphMap = XDictionary<std::string, FBFriendData>;  // by social id, as the network has told them

    ServiceSocialUser(ISocialSdk& sdk, CallHelper& calls, const ServiceCoppa& ageCheck,
                      BingoPreferences& preferences);

    void Init() override;
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override;
    void Tick();

    // The friends who have an account, with its id and name.
    const Users& GetSocialUsersVerified() const { return _verified; }
    bool KnowsVerified() const { return _knowsVerified; }  // as they are now: nobody else is a friend
    std::optional<SocialUser> GetVerifiedFriend(std::int64_t userId) const;    // or the player himself
    Users GetVerifiedFriends(const std::vector<std::int64_t>& userIds) const;  // those that are
    int GetPersistentVerifiedUserCount() const;  // as last heard, also in an earlier run
    void SetPersistentVerifiedUserCount(int count);
    Event<> VerifiedChanged;

    // As the network has them, with their first names. Their ZeltaUserId is only their place in the list.
    const Users& GetSocialUsersFacebook() const { return _friends.People; }
    const Users& GetSocialUsersInvitable() const { return _invitable.People; }
    bool KnowsInvitable() const { return _invitable.IsKnown; }  // it may be that nobody is left
    bool IsAskingInvitable() const { return _invitable.IsAsking; }
    const Users& GetSocialUsersEventLeaderboard() const { return _eventLeaderboard.People; }
    std::optional<SocialUser> GetSocialUserEventLeaderboard(std::string_view socialId) const;
    // All the others, or as many as "Social_InviteRetrieveMax" allows, drawn by chance.
    Users GetInvitableFriendsSubset(const std::set<std::string, std::less<>>& excludeIds = {});

    const GraphMap& FBFriendDataUserFriendMap() const { return _friends.Records; }
    const GraphMap& FBFriendDataUserInvitableMap() const { return _invitable.Records; }
    const GraphMap& FBFriendDataEventLeaderboardMap() const { return _eventLeaderboard.Records; }

    // Characters that pass for players, as "C_3000". Their faces go into AvatarSocial.
    const Users& GetSocialUsersCharacter() const { return _characters; }
    void LoadCharacterAvatars();

    // Fetching. What fails leaves the list as it was, without a word.
    void RequestFacebookUsersFriends();  // and then which of them have an account
    void RequestFacebookUsersInvitable();
    void SetServerVerifiedUsers(const List<ExternalIdentityDto>& identities);
    // Without a board nobody is on it.
    Routine<> RequestEventLeaderboardUsers(std::int64_t eventId,
                                           std::shared_ptr<const BnEventLeaderboardDto> board);
    Routine<GraphMap> RequestFacebookUsersFromIds(std::vector<std::string> socialIds);
    std::int64_t CurrentEventLeaderboardId = 0;

    // After an unlink. Answers that are on their way are dropped too.
    void ForgetFriends();
    // After each login: the same, unless it is the account that they belong to, and still linked.
    void HandleOnLogin();

    // Faces
    AvatarCollection AvatarSocial;  // friends, the player himself, characters
    AvatarCollection AvatarInvitable;
    AvatarCollection AvatarOpponent;
    AvatarCollection AvatarEventLeaderboard;
    void ShowOwnFace(Texture& widget);  // to a guest not that of strangers, but that he has yet to get one
    Text GetProfileAvatarUrlForUser(std::string_view socialId) const;
    static void RequestFacebookUserAvatar(AvatarCollection& collection, const std::string& socialId,
                                          Texture& widget, const std::string& avatarUrl = "");
    static void EnqueueFacebookUserAvatars(AvatarCollection& collection, const GraphMap& records,
                                           std::span<const std::string> socialIds);

  private:
    struct NetworkList {
        GraphMap Records;
        Users People;
        bool IsKnown = false;  // they have come once
        bool IsAsking = false;
        int Query = 0;  // only the answer to the latest counts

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
