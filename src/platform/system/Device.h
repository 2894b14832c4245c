#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "foundation/fields/Fields.h"

namespace bingo {

ENUM(Reachability, NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork)

// What the Android bridge tells of adverts.
struct AdvertisingId {
    std::string Id;
    bool IsTrackingLimited = false;
};

// The machine that the game runs on. A plain Device is the same everywhere, for tests and headless runs;
// OfThisMachine() fills in the facts. Whoever wants another device sets its members.
struct Device {
    static Device OfThisMachine();

    int ScreenWidth = 1280;  // in pixels; kept by the window
    int ScreenHeight = 800;
    double ScreenDpi = 0;               // 0: not known
    std::string SystemLanguage = "en";  // two letters

    std::string Model = "Computer";
    std::string OperatingSystem = "Linux";
    std::string Processor = "Unknown";
    int MemoryMegabytes = 0;
    std::string GraphicsName = "Software";  // these are kept by the window too
    std::string GraphicsVendor = "Unknown";
    std::string GraphicsVersion = "Unknown";
    int GraphicsMemoryMegabytes = 0;
    int LargestTexture = 4096;  // in pixels, each way

    // For what need not last, and for what must.
    std::filesystem::path TemporaryFolder = std::filesystem::temp_directory_path();
    std::filesystem::path PersistentDataFolder = TemporaryFolder / "bingo";
    std::uint64_t FreeBytes() const;                           // for more persistent data
    bool IsDiskFull() const { return FreeBytes() < 1 << 20; }  // and soon nothing can be saved

    // Looked up afresh at each call, unless it is set.
    Reachability GetReachability() const;
    std::optional<Reachability> FixedReachability;

    // The questions of the Android bridge. None: it failed, as it does on every other system.
    std::optional<AdvertisingId> AndroidAdvertisingId;
    std::optional<std::string> AndroidSecureId;
    std::optional<int> AndroidPhoneType;  // 0: no telephone
};

}  // namespace bingo
