#include "online/clients/BnSocialPlatformClient.h"

namespace bingo {

void BnSocialPlatformClient::Start(const List<BnSocialPlatformDto>& platforms,
                                   const List<BnSocialPlatformStatDefDto>& statDefs,
                                   const List<BnSocialPlatformStatMapDto>& statMaps) {
    *this = {platforms, statDefs, statMaps};
    for (const BnSocialPlatformDto& platform : SocialPlatforms)
        BnSocialPlatformMap[platform.id] = platform;
    for (const BnSocialPlatformStatDefDto& statDef : SocialPlatformStatDefs)
        BnSocialPlatformStatDefMap[statDef.id] = statDef;
}

BnSocialPlatformStatUpdateRequest BnSocialPlatformClient::CreateSocialPlatformStatUpdateRequest(
    const Text& gameCenterId, const Map<std::string, std::int64_t>& values) {
    std::vector<Text> names;
    std::vector<std::int64_t> amounts;
    for (const auto& [name, amount] : values) {
        names.emplace_back(name);
        amounts.push_back(amount);
    }
    return {gameCenterId, std::make_shared<BnSocialPlatformValues>(std::move(names), std::move(amounts))};
}

}  // namespace bingo
