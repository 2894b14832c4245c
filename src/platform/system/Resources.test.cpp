#include "platform/system/Resources.h"

#include <gtest/gtest.h>

#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/LittleEndian.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/scene/Template.h"
#include "platform/system/AssetManifest.h"

namespace bingo {

TEST(AssetManifest, DerivesTheLocationFromThePath) {
    struct Case {
        const char* Path;
        const char* Bundle;
        const char* Resource;
        const char* Name;
        const char* Extension;
    };
    const Case cases[]{
        {"Bundles/Builtin/Data/Pools.csv", "data", "Data/Pools", "Pools", ".csv"},
        {"Builtin/Templates/Screens/Popup_Error.template", "", "Templates/Screens/Popup_Error", "Popup_Error",
         ".template"},
        {"Bundles/Map/RoomGroup_1", "map", "", "RoomGroup_1", ""},
        {"Bundles/Map.v2/Clouds", "map.v2", "", "Clouds", ""},
        {"art/MyBundles/Builtin", "", "", "Builtin", ""},
        {"", "", "", "", ""},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.Path);
        const AssetManifest asset(expected.Path);
        EXPECT_EQ(asset.BundleName, expected.Bundle);
        EXPECT_EQ(asset.ResourcePath, expected.Resource);
        EXPECT_EQ(asset.Name, expected.Name);
        EXPECT_EQ(asset.Extension, expected.Extension);
    }
}

TEST(Pack, FindsFilesWithAndWithoutExtension) {
    const Pack builtIn(BuiltInPack());
    const auto sprite = builtIn.Load<TextAsset>("art/square");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->File, "art/square.svg");
    EXPECT_EQ(sprite->Bytes, ReadFile(SOURCE_DIR "/content/art/square.svg"));
    EXPECT_TRUE(builtIn.Load<TextAsset>("art/square.svg"));
    EXPECT_FALSE(builtIn.Load<TextAsset>("art/squares"));
    EXPECT_FALSE(builtIn.Load<TextAsset>(""));
}

TEST(Pack, ReportsDamagedFiles) {
    const ThrowAwayFolder folder;
    const std::string file = folder / "broken.zip";
    std::string bytes = ReadFile(BuiltInPack()).value();
    const auto body = bytes.find("art/avatar-back.svg") + 100;
    bytes[body] ^= 1;
    WriteFile(file, bytes);
    LogTest log;
    EXPECT_FALSE(Pack(file).Load<TextAsset>("art/avatar-back"));
    EXPECT_TRUE(Pack(file).Load<TextAsset>("art/avatar-frame"));
    ASSERT_EQ(log.Texts.size(), 1u);
    EXPECT_EQ(log.Texts[0].find("art/avatar-back.svg: "), 0u) << log.Texts[0];

    WriteFile(file, bytes.substr(0, bytes.size() / 2));
    EXPECT_THROW(Pack{file}, std::runtime_error);
    EXPECT_THROW(Pack{file + "x"}, std::runtime_error);
}

TEST(Pack, RejectsHugeFiles) {
    constexpr std::size_t SizeBeforeName = 22;  // in the directory at the end of a zip
    std::string bytes = ReadFile(BuiltInPack()).value();
    bytes.replace(bytes.rfind("art/square.svg") - SizeBeforeName, 4, ToLittleEndian(3'000'000'000u));
    const ThrowAwayFolder folder;
    WriteFile(folder / "huge.zip", bytes);
    LogTest log;
    EXPECT_FALSE(Pack(folder / "huge.zip").Load("art/square"));
    EXPECT_EQ(log.Texts,
              std::vector<std::string>{"art/square.svg: has 3000000000 bytes, at most 64 MB are read"});
}

}  // namespace bingo
