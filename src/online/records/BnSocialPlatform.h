#pragma once
#include "online/request/Route.h"

namespace bingo {

// Leaderboards and achievements on social platforms, and the game's statistics that update them.

struct BnSocialPlatformDto {
    std::int64_t id = 0;
    Text name;
};
struct BnSocialPlatformStatDefDto {
    std::int64_t id = 0;
    std::int64_t bnSocialPlatform_id = 0;
    Text key;  // the platform's own name for the statistic
    std::optional<std::int64_t> limitMin;
    std::optional<std::int64_t> limitMax;
    Text meta;
};
struct BnSocialPlatformStatMapDto {
    std::int64_t id = 0;
    Text name;
    std::int64_t bnSocialPlatformStatDef_id = 0;
};

// Parallel lists: each id or name has the value at the same index.
struct BnSocialPlatformStats {
    List<std::int64_t> Ids;  // of a BnSocialPlatformStatDefDto
    List<std::int64_t> Values;
};
struct BnSocialPlatformValues {
    List<Text> Names;  // a BnRequirementType
    List<std::int64_t> Values;
};

// Sent within the report of a match.
struct BnSocialPlatformStatUpdateResponse {
    std::shared_ptr<BnSocialPlatformStats> StatsChanged;
};
struct BnSocialPlatformStatUpdateRequest {
    Text GameCenterId;
    std::shared_ptr<BnSocialPlatformValues> Values;  // since the last report
};

// Part of the start request, but the game doesn't send it.
struct BnSocialPlatformStatUserResponse {
    std::shared_ptr<BnSocialPlatformStats> Stats;
};
struct BnSocialPlatformStatUserRequest {};

namespace socialplatform {

// Converts between a map and two parallel lists, or one list that alternates keys and values. Adds to
// existing contents, and ignores a key without a value.
struct CollectionTools {
    template <class K, class V>
    static void Zip(const List<K>& fromKeys, const List<V>& fromValues, Map<K, V>& to) {
        for (std::size_t i = 0; i < std::min(fromKeys.size(), fromValues.size()); ++i)
            to[fromKeys[i]] = fromValues[i];
    }
    template <class T>
    static void Zip(const List<T>& from, Map<T, T>& to) {
        for (std::size_t i = 0; i + 1 < from.size(); i += 2)
            to[from[i]] = from[i + 1];
    }

    template <class K, class V>
    static void Unzip(const Map<K, V>& from, List<K>& toKeys, List<V>& toValues) {
        for (const auto& [key, value] : from) {
            toKeys.push_back(key);
            toValues.push_back(value);
        }
    }
    template <class T>
    static void Unzip(const Map<T, T>& from, List<T>& to) {
        Unzip(from, to, to);
    }
};

}  // namespace socialplatform

}  // namespace bingo
