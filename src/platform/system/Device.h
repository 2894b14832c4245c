#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

#include "foundation/fields/Fields.h"

namespace bingo {

ENUM(Reachability, NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork)

// The advertising id of an Android device.
struct AdvertisingId {
    std::string Id;
    bool IsTrackingLimited = false;
};

// The machine that the game runs on. A default Device has the same facts everywhere, for tests and tools, but
// the real disk and network; OfThisMachine() fills in the real facts. Set the members to imitate another
// device.
struct Device {
    static Device OfThisMachine();

    int ScreenWidth = 1280;  // in pixels; updated by the window
    int ScreenHeight = 800;
    double ScreenDpi = 0;               // 0 if unknown
    std::string SystemLanguage = "en";  // two letters

    std::string Model = "Computer";
    std::string OperatingSystem = "Linux";
    std::string Processor = "Unknown";
    int MemoryMegabytes = 0;
    std::string GraphicsName = "Software";  // set if the window uses a graphics card, like the next two
    std::string GraphicsVendor = "Unknown";
    std::string GraphicsVersion = "Unknown";
    int GraphicsMemoryMegabytes = 0;
    int MaxTextureSide = 4096;  // in pixels, for width and height; set like GraphicsName

    std::filesystem::path TemporaryFolder = std::filesystem::temp_directory_path();
    std::filesystem::path PersistentDataFolder = TemporaryFolder / "bingo";
    std::uint64_t FreeBytes() const;                           // left for persistent data
    bool IsDiskFull() const { return FreeBytes() < 1 << 20; }  // saving would soon fail

    // Looks at the network in each call, unless FixedReachability is set.
    Reachability GetReachability() const;
    std::optional<Reachability> FixedReachability;

    // Facts about an Android device. Absent on Linux.
    std::optional<AdvertisingId> AndroidAdvertisingId;
    std::optional<std::string> AndroidSecureId;
    std::optional<int> AndroidPhoneType;  // 0: no telephone
};

}  // namespace bingo
