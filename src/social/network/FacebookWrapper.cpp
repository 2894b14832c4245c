#include "social/network/FacebookWrapper.h"

#include <fmt/format.h>

#include "social/network/ReadResponse.h"

namespace bingo {
namespace {

AppRequest ToRequest(const SendMessageData& message) {
    return {.Message = message.message,
            .To = message.friendIDs,
            .Data = message.data,
            .Title = message.messageTitle};
}

ISocialSdk::OnResult ForwardSuccess(ILumoSocialWrapper::Callback<> callback) {
    return [callback](const SocialResult& result) { callback(result.IsSuccess()); };
}

}  // namespace

bool FacebookWrapper::IsInitialized() const {
    return _sdk.IsInitialized();
}

bool FacebookWrapper::IsLoggedIn() const {
    return _sdk.IsLoggedIn();
}

const AuthData* FacebookWrapper::GetAuthData() const {
    const AccessToken token = _sdk.GetCurrentToken().value_or(AccessToken());
    _authData = {WrapperType::Facebook, token.UserId, token.TokenString};
    return &_authData;
}

void FacebookWrapper::Init(Callback<> callback) {
    const auto finish = [this, callback] {
        if (IsInitialized())
            _sdk.ActivateApp();
        callback(IsInitialized());
    };
    if (IsInitialized())
        finish();
    else
        _sdk.Init(finish);
}

void FacebookWrapper::Login(Callback<std::string> callback) {
    if (!IsInitialized())
        return callback(false, "");
    if (IsLoggedIn())
        return callback(true, GetAuthData()->id);

    std::vector<std::string> permissions;
    if (RequestEmail)
        permissions.push_back("email");
    if (RequestFriends)
        permissions.push_back("user_friends");
    _sdk.LogIn(permissions, [callback](const SocialResult& result) {
        const bool isLoggedIn = result.IsSuccess() && result.Token;
        callback(isLoggedIn, isLoggedIn ? result.Token->UserId : "");
    });
}

void FacebookWrapper::Logout(Callback<> callback) {
    if (!IsInitialized())
        return callback(false);
    _sdk.LogOut();
    _accountData = {WrapperType::Facebook, "", "", "", ""};
    callback(true);
}

void FacebookWrapper::RetrieveAccountData(Callback<AccountData> callback) {
    if (!IsLoggedIn())
        return callback(false, {});
    _sdk.GetGraph(fmt::format("/me?fields=id,name,first_name,email,picture.height({}).width({})",
                              ProfilePictureSizeX, ProfilePictureSizeY),
                  [this, callback](const SocialResult& result) {
                      const auto me = ReadResponse<FBAccountData>(result);
                      if (!me)
                          return callback(false, {});
                      _accountData = {WrapperType::Facebook, me->id, me->name, me->first_name, me->email};
                      callback(true, _accountData);
                  });
}

void FacebookWrapper::RetrieveFriends(Callback<List<LumoFriend>> callback) {
    RetrieveList("/me/friends?", "", callback);
}

void FacebookWrapper::RetrieveInvitableFriends(int limit, Callback<List<LumoFriend>> callback) {
    RetrieveList("/me/invitable_friends?", limit > 0 ? fmt::format("&limit={}", limit) : "", callback);
}

void FacebookWrapper::RetrieveList(const std::string& path, const std::string& more,
                                   Callback<List<LumoFriend>> callback) {
    const std::string query =
        path + GetFriendFields(FriendsProfilePictureSizeX, FriendsProfilePictureSizeY) + more;
    WalkFriendPages(_sdk, query, [callback](bool isComplete, const std::vector<FBFriendData>& records) {
        if (!isComplete)
            return callback(false, {});
        std::vector<LumoFriend> friends;
        for (const FBFriendData& person : records)
            friends.push_back(
                {WrapperType::Facebook, person.id, person.name, person.first_name, GetPictureUrl(person)});
        callback(true, friends);
    });
}

void FacebookWrapper::PostToWall(const PostToWallData& post, Callback<> callback) {
    if (!IsLoggedIn())
        return callback(false);
    _sdk.FeedShare({.ToId = post.friendID,
                    .Link = post.link,
                    .LinkName = post.linkName,
                    .Picture = post.picture,
                    .MediaSource = post.mediaSource},
                   ForwardSuccess(callback));
}

void FacebookWrapper::SendMessageToFriend(const SendMessageData& message,
                                          Callback<SendMessageReturnData> callback) {
    if (!IsLoggedIn())
        return callback(false, {});
    AppRequest request = ToRequest(message);
    request.ExcludeIds = message.excludeIds;
    request.MaxRecipients = message.maxRecipients;
    _sdk.SendAppRequest(request, [callback](const SocialResult& result) {
        const auto sent = ReadResponse<SendMessageReturnData>(result);
        callback(sent.has_value(), sent.value_or(SendMessageReturnData()));
    });
}

void FacebookWrapper::InviteFriends(const SendMessageData& message, Callback<> callback) {
    if (!IsLoggedIn())
        return callback(false);
    _sdk.SendAppRequest(ToRequest(message), ForwardSuccess(callback));
}

void FacebookWrapper::Disconnect(Callback<>) {
    throw std::logic_error("FacebookWrapper doesn't support Disconnect");
}

}  // namespace bingo
