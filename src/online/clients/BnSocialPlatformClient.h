#pragma once
#include "online/records/BnSocialPlatform.h"

namespace bingo {

// Leaderboards and achievements of social platforms. Sends nothing itself: statistics are sent with the
// report of a match.
class BnSocialPlatformClient {
  public:
    void Start(const List<BnSocialPlatformDto>& platforms, const List<BnSocialPlatformStatDefDto>& statDefs,
               const List<BnSocialPlatformStatMapDto>& statMaps);

    static BnSocialPlatformStatUpdateRequest CreateSocialPlatformStatUpdateRequest(
        const Text& gameCenterId, const Map<std::string, std::int64_t>& values);

    List<BnSocialPlatformDto> SocialPlatforms;
    List<BnSocialPlatformStatDefDto> SocialPlatformStatDefs;
    List<BnSocialPlatformStatMapDto> SocialPlatformStatMaps;
    XDictionary<std::int64_t, BnSocialPlatformDto> BnSocialPlatformMap;  // by id, like the next map
    XDictionary<std::int64_t, BnSocialPlatformStatDefDto> BnSocialPlatformStatDefMap;
};

}  // namespace bingo
