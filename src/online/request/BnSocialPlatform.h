#pragma once
#include "online/request/Route.h"

namespace bingo {

// Leaderboards and achievements that a platform keeps, and how statistics of the game feed them.

struct BnSocialPlatformDto {
    std::int64_t id = 0;
    Text name;
};
struct BnSocialPlatformStatDefDto {
    std::int64_t id = 0;
    std::int64_t bnSocialPlatform_id = 0;
    Text key;  // the platform's own name for it
    std::optional<std::int64_t> limitMin;
    std::optional<std::int64_t> limitMax;
    Text meta;
};
struct BnSocialPlatformStatMapDto {
    std::int64_t id = 0;
    Text name;
    std::int64_t bnSocialPlatformStatDef_id = 0;
};

// Each has its value at the same place in the other list, here and below.
struct BnSocialPlatformStats {
    List<std::int64_t> Ids;  // of a BnSocialPlatformStatDefDto
    List<std::int64_t> Values;
};
Map<std::int64_t, std::int64_t> Zip(const BnSocialPlatformStats& stats);

struct BnSocialPlatformValues {
    List<Text> Names;  // a BnRequirementType
    List<std::int64_t> Values;
};

// Within the report of a match.
struct BnSocialPlatformStatUpdateResponse {
    std::shared_ptr<BnSocialPlatformStats> StatsChanged;
};
struct BnSocialPlatformStatUpdateRequest {
    Text GameCenterId;
    std::shared_ptr<BnSocialPlatformValues> Values;  // since the last report
};

// Within the start call.
struct BnSocialPlatformStatUserResponse {
    std::shared_ptr<BnSocialPlatformStats> Stats;
};
struct BnSocialPlatformStatUserRequest {};

}  // namespace bingo
