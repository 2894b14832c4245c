#pragma once

namespace bingo {

class IAdvertSdk;
class IAnalyticsSdk;
class IPlatformStore;
class ISocialSdk;

// The outside services of a game, which uses a stand-in for each that is null. Tests pass scripted ones. Each
// must outlive the game, and call back only while the game exists, on the main thread: for example from the
// loop in Bingo.main.cpp.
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
