#include "social/network/GameCenterWrapper.h"

namespace bingo {
namespace {

IPlatformSocial::OnDone OrNothing(IPlatformSocial::OnDone callback) {
    return callback ? callback : [](bool) {};
}

}  // namespace

void GameCenterWrapper::ReportLeaderboardScore(const std::string& id, std::int64_t score,
                                               Callback<> callback) {
    if (IsLoggedIn())
        _platform.ReportScore(id, score, OrNothing(callback));
    else if (callback)
        callback(false);
}

void GameCenterWrapper::ReportAchievementProgress(const std::string& id, double percent,
                                                  Callback<> callback) {
    if (IsLoggedIn())
        _platform.ReportProgress(id, percent, OrNothing(callback));
    else if (callback)
        callback(false);
}

const AuthData* GameCenterWrapper::GetAuthData() const {
    _authData.id = _platform.GetLocalUserId();
    return &_authData;
}

void GameCenterWrapper::RetrieveFriends(Callback<List<LumoFriend>> callback) {
    _platform.LoadFriends([this, callback](bool isSuccess) {
        std::vector<LumoFriend> friends;
        for (const IPlatformSocial::Profile& profile : _platform.GetFriends())
            friends.push_back({WrapperType::GameCenter, profile.Id, profile.UserName});
        callback(isSuccess, friends);
    });
}

}  // namespace bingo
