#include "social/people/ServiceSocialUser.h"

#include <fmt/ranges.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/Reply.h"
#include "online/clients/SocialClient.h"
#include "online/records/BnEvent.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "social/network/FriendPages.h"
#include "social/network/ReadResponse.h"
#include "social/network/ServiceSocial.h"
#include "ui/CharacterSocialAvatar.h"

namespace bingo {
namespace {

constexpr auto FriendCountKey = "StoredFriendCount";  // preferences
constexpr auto FriendsOwnerKey = "StoredFriendsOwner";

std::string GetCharacterKey(std::int64_t characterId) {
    return fmt::format("C_{}", characterId);
}

Pixels LoadFace(const std::string& path) {
    const auto asset = BingoService::ResourcePool->Load<ImageAsset>(path);
    return asset ? asset->Picture->Read() : Pixels();
}

// Tints the picture in one colour, since unknown players mustn't be mistaken for the character it shows.
Pixels MakeAnonymous(Pixels face) {
    constexpr Colour Lilac = Colour::Rgb(0xD8C8FD);
    for (std::uint32_t& pixel : face.Data) {
        const Colour colour = Colour::Rgb(pixel).Grey() * Lilac;
        pixel = (pixel & 0xFF000000) | std::uint32_t(colour.Red << 16 | colour.Green << 8 | colour.Blue);
    }
    return face;
}

std::optional<SocialUser> FindUser(const std::vector<SocialUser>& users, const auto& value, auto member) {
    const auto found = std::ranges::find(users, value, member);
    return found != users.end() ? std::optional(*found) : std::nullopt;
}

SocialUser MakeUser(std::int64_t userId, const Text& socialId, const Text& name) {
    SocialUser user;
    user.ZeltaUserId = userId;
    user.FacebookUserId = socialId;
    user.FacebookUserName = name;
    return user;
}

std::vector<SocialUser> MakeCharacters() {
    std::vector<SocialUser> characters;
    for (const auto& [id, picture] : CharacterSocialAvatar::CharacterIdToFillTextureId)
        characters.push_back(
            MakeUser(0, GetCharacterKey(id),
                     BingoService::Localization->Get(CollectionItems::GetCharacterNameKey(id))));
    return characters;
}

}  // namespace

ServiceSocialUser::ServiceSocialUser(ISocialSdk& sdk, CallHelper& calls, const ServiceCoppa& ageCheck,
                                     BingoPreferences& preferences)
    : AvatarSocial(sdk, calls),
      AvatarInvitable(sdk, calls),
      AvatarOpponent(sdk, calls),
      AvatarEventLeaderboard(sdk, calls),
      _sdk(sdk),
      _ageCheck(ageCheck),
      _preferences(preferences) {}

void ServiceSocialUser::Init() {
    if (std::exchange(_isInitialized, true))
        return;
    const Pixels unset = LoadFace("Textures/IMG_unknown_user_05");
    const Pixels anonymous = MakeAnonymous(LoadFace("Textures/IMG_unknown_user_fill_05"));
    for (AvatarCollection* faces :
         {&AvatarSocial, &AvatarInvitable, &AvatarOpponent, &AvatarEventLeaderboard})
        faces->Init(unset, anonymous);

    _characters = MakeCharacters();
}

bool ServiceSocialUser::IsAvailable() const {
    return _isInitialized && !_ageCheck.IsAgeRestricted();
}

void ServiceSocialUser::Tick() {
    if (!IsAvailable())
        return;
    for (AvatarCollection* faces :
         {&AvatarSocial, &AvatarInvitable, &AvatarOpponent, &AvatarEventLeaderboard})
        faces->Tick();
}

// --- Looking up ---

std::optional<SocialUser> ServiceSocialUser::GetVerifiedFriend(std::int64_t userId) const {
    const User& player = *BingoService::User;
    if (userId != player.GetZeltaUserId())
        return FindUser(_verified, userId, &SocialUser::ZeltaUserId);
    SocialUser self = MakeUser(userId, player.GetFacebookUserId(), player.GetFacebookUserName());
    self.Progress = player.GetProgress();
    return self;
}

ServiceSocialUser::Users ServiceSocialUser::GetVerifiedFriends(
    const std::vector<std::int64_t>& userIds) const {
    Users users;
    for (const std::int64_t userId : userIds)
        if (const std::optional<SocialUser> user = FindUser(_verified, userId, &SocialUser::ZeltaUserId))
            users.push_back(*user);
    return users;
}

int ServiceSocialUser::GetPersistentVerifiedUserCount() const {
    return _preferences.Get<int>(FriendCountKey);
}

void ServiceSocialUser::SetPersistentVerifiedUserCount(int count) {
    _preferences.Set(FriendCountKey, count);
}

std::optional<SocialUser> ServiceSocialUser::GetSocialUserEventLeaderboard(std::string_view socialId) const {
    return socialId.empty() ? std::nullopt
                            : FindUser(_eventLeaderboard.People, Text(socialId), &SocialUser::FacebookUserId);
}

ServiceSocialUser::Users ServiceSocialUser::GetInvitableFriendsSubset(
    const std::set<std::string, std::less<>>& excludeIds) {
    const int most = BingoService::Config->QueryAsJson("Social_InviteRetrieveMax", 20);
    Users pool = _invitable.People;
    std::erase_if(pool, [&](const SocialUser& user) { return excludeIds.contains(user.FacebookUserId); });
    if (std::ssize(pool) <= most)
        return pool;

    Users drawn;
    while (std::ssize(drawn) < most) {
        const auto user = pool.begin() + _random.Range(int(pool.size()));
        drawn.push_back(*user);
        pool.erase(user);
    }
    return drawn;
}

// --- Fetching ---

int ServiceSocialUser::NetworkList::BeginQuery() {
    Records.clear();
    IsLoading = false;
    return ++Query;
}

void ServiceSocialUser::NetworkList::Rebuild() {
    People.clear();
    for (const FBFriendData& record : Records.Values())
        People.push_back(MakeUser(std::ssize(People), record.id,
                                  record.first_name.empty() ? record.name : record.first_name));
}

bool ServiceSocialUser::CanAskNetwork() const {
    return IsAvailable() && BingoService::Social->IsInitialized() && _sdk.IsLoggedIn();
}

void ServiceSocialUser::RequestFacebookUsersFriends() {
    _knowsVerified = false;
    RequestList(_friends, "/me/friends?", [this] { ReportFriends(); });
}

void ServiceSocialUser::RequestFacebookUsersInvitable() {
    RequestList(_invitable, "/me/invitable_friends?", [] {});
}

void ServiceSocialUser::RequestList(NetworkList& list, const std::string& path,
                                    std::function<void()> onComplete) {
    const int query = list.BeginQuery();
    if (!CanAskNetwork())
        return;
    list.IsLoading = true;
    WalkFriendPages(_sdk, path + GetFriendFields(),
                    [&list, query, onComplete](bool isComplete, const std::vector<FBFriendData>& records) {
                        if (query != list.Query)
                            return;
                        list.IsLoading = false;
                        for (const FBFriendData& record : records)
                            list.Records[record.id] = record;
                        if (!isComplete)
                            return;
                        list.Rebuild();
                        list.IsKnown = true;
                        onComplete();
                    });
}

void ServiceSocialUser::ReportFriends() {
    if (!IsAvailable())
        return;
    if (_friends.People.empty())
        return SetServerVerifiedUsers({});

    List<ExternalIdentityLookup> lookups;
    for (const SocialUser& user : _friends.People)
        lookups.push_back({ExternalIdentityProvider::Facebook, user.FacebookUserId});
    const auto onResponse = [this,
                             query = _friends.Query](const UserInfoByExternalIdentityResponse& response) {
        if (query == _friends.Query && !response.externalIdentities.IsAbsent())
            SetServerVerifiedUsers(response.externalIdentities);
    };
    BingoService::ClientManager->SocialClient.ReportFriends(lookups).WithSuccessHandler(onResponse).Execute();
}

void ServiceSocialUser::SetServerVerifiedUsers(const List<ExternalIdentityDto>& identities) {
    XDictionary<std::int64_t, SocialUser> byId;
    for (const ExternalIdentityDto& identity : identities)
        if (const auto userId =
                identity.userInfo ? FromText<std::int64_t>(identity.userInfo->id) : std::nullopt)
            byId[*userId] = MakeUser(*userId, identity.id, identity.userInfo->displayName);

    _verified.clear();
    std::ranges::copy(byId.Values(), std::back_inserter(_verified));
    _knowsVerified = true;
    SetPersistentVerifiedUserCount(int(_verified.size()));
    VerifiedChanged.Raise();
}

Routine<> ServiceSocialUser::RequestEventLeaderboardUsers(
    std::int64_t eventId, std::shared_ptr<const BnEventLeaderboardDto> board) {
    const int query = _eventLeaderboard.BeginQuery();
    if (!CanAskNetwork())
        co_return;

    std::vector<std::string> socialIds;
    if (board)
        for (const BnEventLeaderboardEntryDto& entry : board->Entries)
            if (!entry.SocialId.empty() && std::ranges::count(socialIds, entry.SocialId) == 0)
                socialIds.push_back(entry.SocialId);
    if (std::exchange(CurrentEventLeaderboardId, eventId) != eventId)
        AvatarEventLeaderboard.Reset();

    GraphMap records = co_await RequestFacebookUsersFromIds(socialIds);
    if (query != _eventLeaderboard.Query)
        co_return;
    _eventLeaderboard.Records = std::move(records);
    _eventLeaderboard.Rebuild();
    BingoService::EventBus->Send(OnLeaderboardNamed());

    const int aheadCount = BingoService::Config->QueryAsJson("GameEvent_LeaderboardPreCache", 6);
    socialIds.resize(std::clamp(aheadCount, 0, int(socialIds.size())));
    EnqueueFacebookUserAvatars(AvatarEventLeaderboard, _eventLeaderboard.Records, socialIds);
}

Routine<ServiceSocialUser::GraphMap> ServiceSocialUser::RequestFacebookUsersFromIds(
    std::vector<std::string> socialIds) {
    if (!IsAvailable())
        co_return GraphMap();
    std::ranges::transform(socialIds, socialIds.begin(), EscapeUri);

    const Reply<SocialResult> result;
    _sdk.GetGraph(fmt::format("?ids=[{}]&{}", fmt::join(socialIds, ","), GetFriendFields()), result);
    using Response = Map<std::string, FBFriendData>;
    co_return ReadResponse<Response>(co_await result.Wait()).value_or(Response());
}

void ServiceSocialUser::ForgetFriends() {
    for (NetworkList* list : {&_friends, &_invitable, &_eventLeaderboard}) {
        list->BeginQuery();
        list->Rebuild();
        list->IsKnown = false;
    }
    CurrentEventLeaderboardId = 0;
    SetServerVerifiedUsers({});
    _knowsVerified = false;
}

void ServiceSocialUser::HandleOnLogin() {
    const ClientManager& accounts = *BingoService::ClientManager;
    const auto oldUserId = _preferences.Get<Text>(FriendsOwnerKey);
    const bool isSameAccount = oldUserId == accounts.LoginUserId();
    if (!isSameAccount || !accounts.IsLinkedWithWrapper(WrapperType::Facebook))
        ForgetFriends();
    if (!isSameAccount) {
        BingoService::Social->SwitchInvitations(oldUserId, accounts.LoginUserId());
        _preferences.Set(FriendsOwnerKey, accounts.LoginUserId());
    }
}

// --- Faces ---

void ServiceSocialUser::LoadCharacterAvatars() {
    _characters = MakeCharacters();  // the language may have changed
    for (const auto& [id, path] : CharacterSocialAvatar::CharacterIdToFillTextureId) {
        if (AvatarSocial.TexturePacker.Has(GetCharacterKey(id)))
            continue;
        AvatarSocial.Add(GetCharacterKey(id), LoadFace(path));
        BingoService::ResourceFacade->Unload(path);
    }
}

void ServiceSocialUser::ShowOwnFace(Texture& widget) {
    const Text& socialId = BingoService::User->GetFacebookUserId();
    if (socialId.empty())
        AvatarSocial.Unset(widget);
    else
        RequestFacebookUserAvatar(AvatarSocial, socialId, widget, GetProfileAvatarUrlForUser(socialId));
}

Text ServiceSocialUser::GetProfileAvatarUrlForUser(std::string_view socialId) const {
    for (const NetworkList* list : {&_friends, &_invitable, &_eventLeaderboard})
        if (const FBFriendData* const record = list->Records.Find(socialId); record && !socialId.empty())
            return GetPictureUrl(*record);
    return {};
}

void ServiceSocialUser::RequestFacebookUserAvatar(AvatarCollection& collection, const std::string& socialId,
                                                  Texture& widget, const std::string& avatarUrl) {
    collection.Enqueue(socialId, avatarUrl);
    collection.Set(socialId, widget);
}

void ServiceSocialUser::EnqueueFacebookUserAvatars(AvatarCollection& collection, const GraphMap& records,
                                                   std::span<const std::string> socialIds) {
    for (const std::string& socialId : socialIds)
        if (const FBFriendData* const record = records.Find(socialId))
            collection.Enqueue(record->id, GetPictureUrl(*record));
}

}  // namespace bingo
