#pragma once

namespace bingo {

class IAdvertSdk;
class IAnalyticsSdk;
class IPlatformStore;
class ISocialSdk;

// The outside services that a game is given. For each that is left out it has a stand-in of its own; a test
// puts a scripted one in its place.
struct Sdks {
    IAnalyticsSdk* Analytics = nullptr;
    ISocialSdk* Social = nullptr;
    IAdvertSdk* Adverts = nullptr;
    IPlatformStore* Store = nullptr;
};

template <class Sdk, class StandIn>
Sdk& GivenOr(Sdk* given, StandIn& standIn) {
    return given ? *given : standIn;
}

}  // namespace bingo
