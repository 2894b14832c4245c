#include "app/assets/ResourceFacade.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/settings/SettingError.h"
#include "foundation/LogTest.h"
#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "platform/system/WebTest.h"

namespace bingo {

namespace fs = std::filesystem;

// Test content, packed as in the build, and a server that offers its bundles.
class ResourceFacadeTest : public testing::Test {
  protected:
    ResourceFacadeTest() {
        Write("Builtin/Templates/Popup.template", "<Panel/>");
        Write("Bundles/Builtin/Data/Rooms.csv", "rooms");
        Write("Bundles/Map/Clouds.txt", "clouds");
        for (const char* const leftover : {".Clouds.txt.swp", "Clouds.txt~", "Clouds.txt.orig"})
            Write(std::string("Bundles/Map/") + leftover, "yesterday's clouds");
        Write("Bundles/Map/Notice", "without an extension");
        Write("Bundles/Map/Chapter.template", R"(<Picture Asset="Bundles/Sky/Moon.txt"/>)");
        Write("Bundles/Sky/Moon.txt", "moon");
        Pack();
        Config.Config = {{"client.AssetBundleUrl", "https://assets.example"},
                         {"client.AssetBundleManifest", "manifest"},
                         {"client.AssetBundleFileExtension", ".bundle"}};
        Restart();
        Facade->Init();
        Serve();
    }

    void Write(const std::string& path, const std::string& text) {
        WriteFile(Folder / "content" / path, text);
    }
    void Pack() {
        const std::string command =
            fmt::format("'{0}/bin/bingo-pack' '{1}/packs' '{1}/content'", BINARY_DIR, Folder.Path().string());
        ASSERT_EQ(std::system(command.c_str()), 0);
    }
    void Restart() {
        BuiltIn.emplace(Folder / "packs");
        Facade.emplace(Config, *BuiltIn, Async, Calls, Time, Folder / "cache");
    }

    // Responds to all requests until nothing is loading. Spoil can damage each response.
    void Serve() {
        Requested.clear();
        for (Async.Step(); Facade->IsLoading() || Facade->IsInitializing() || Facade->IsDownloading();
             Async.Step())
            for (auto& exchange : std::exchange(Web.Exchanges, {})) {
                const std::string& url = exchange.Request.Url;
                const std::string file = fs::path(url.substr(0, url.find('?'))).filename();
                Requested.push_back(file);
                exchange.Respond(200, ReadFile(Folder / "packs/bundles" / file).value());
                Spoil(*exchange.Response);
            }
    }
    std::string Load(const std::string& path) {
        bool hasEnded = false;
        Facade->Load(path, [&](bool isEnd) { hasEnded = isEnd; });
        Serve();
        EXPECT_TRUE(hasEnded) << path;
        const auto asset = Facade->Get<TextAsset>(path);
        return asset ? asset->Bytes : "none";
    }

    const ThrowAwayFolder Folder;
    ManualConfigProvider Config;
    Clock Time;
    RoutineRunner Async;
    WebClientTest Web;
    CallHelper Calls{Async, Web};
    std::optional<HostObjectResourcePool> BuiltIn;
    std::optional<ResourceFacade> Facade;
    std::function<void(WebResponse&)> Spoil = [](WebResponse&) {};
    std::vector<std::string> Requested;
};

using Files = std::vector<std::string>;

TEST_F(ResourceFacadeTest, FetchesBundlesWithTheirDependencies) {
    EXPECT_TRUE(Facade->IsInitialized());
    EXPECT_EQ(Load("Bundles/Map/Clouds.txt"), "clouds");
    EXPECT_EQ(Requested, (Files{"map.bundle", "sky.bundle"}));
    EXPECT_EQ(Load("Bundles/Map/Clouds"), "clouds");
    EXPECT_EQ(Load("Bundles/Map/Notice"), "without an extension");
    EXPECT_TRUE(Facade->FindTemplate("Bundles/Map/Chapter"))
        << "its bundle is loaded, so the template is available";
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "moon");
    EXPECT_EQ(Load("Builtin/Templates/Popup"), "<Panel/>");
    Load("Builtin/Templates/Popup");
    EXPECT_EQ(BuiltIn->CountRequestAsync, 1);
    EXPECT_EQ(Load("Bundles/Map/Sun"), "none");
    EXPECT_EQ(Load("Map/Clouds"), "none");
    EXPECT_EQ(Requested, Files());
    EXPECT_EQ(Facade->CountErrors(), 0);
}

TEST_F(ResourceFacadeTest, FetchesOnlyChangedBundlesAgain) {
    Load("Bundles/Map/Clouds");
    Write("Bundles/Sky/Moon.txt", "new moon");
    Pack();
    Restart();
    Facade->Init();
    Serve();
    EXPECT_EQ(Load("Bundles/Map/Clouds"), "clouds");
    EXPECT_EQ(Requested, Files{"sky.bundle"});
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "new moon");
    EXPECT_EQ(ListFiles(Folder / "cache").size(), 2u);
}

TEST_F(ResourceFacadeTest, ReportsFailuresAndRecovers) {
    const std::function<void(WebResponse&)> spoilers[]{
        [](WebResponse& response) { response.Error = "Couldn't connect to server"; },
        [](WebResponse& response) { response.Status = 503; },
        [](WebResponse& response) { response.Body.resize(response.Body.size() / 2); },
        [](WebResponse& response) { response.Body[40] ^= 1; },
    };
    LogTest log;
    for (const auto& spoiler : spoilers) {
        log.Texts.clear();
        Spoil = spoiler;
        EXPECT_EQ(Load("Bundles/Sky/Moon"), "none");
        EXPECT_EQ(Facade->CountErrors(), 1);
        EXPECT_EQ(log.Texts.size(), 1u);
    }
    EXPECT_EQ(Load("Bundles/Builtin/Data/Rooms"), "rooms") << "there is a copy in the game";
    EXPECT_EQ(Facade->CountErrors(), 2);

    Spoil = [](WebResponse&) {};
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "moon");
    EXPECT_EQ(Load("Bundles/Builtin/Data/Rooms"), "rooms");
    EXPECT_EQ(Facade->CountErrors(), 0);

    // Replaces a damaged cache file.
    for (const fs::path& file : ListFiles(Folder / "cache"))
        WriteFile(file, "x");
    Restart();
    Facade->Init();
    Serve();
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "moon");
    EXPECT_EQ(Requested, Files{"sky.bundle"});
}

TEST_F(ResourceFacadeTest, ToleratesAMissingManifest) {
    LogTest log;
    Restart();
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "none") << "before Init";
    EXPECT_EQ(Load("Bundles/Builtin/Data/Rooms"), "rooms");

    for (const char* const text : {"<html>", R"({"error":"Not now"})"}) {
        Spoil = [text](WebResponse& response) { response.Body = text; };
        Facade->Init();
        Facade->Init();
        Serve();
        EXPECT_FALSE(Facade->IsInitialized()) << text;
        EXPECT_EQ(Requested, Files{"manifest.bundle"});
    }

    const auto manifestName = Config.Config["client.AssetBundleManifest"];
    Config.Config["client.AssetBundleManifest"] = "";
    EXPECT_THROW(Facade->Init(), SettingError);
    EXPECT_FALSE(Facade->IsInitializing());
    Config.Config["client.AssetBundleManifest"] = manifestName;

    Spoil = [](WebResponse&) {};
    Facade->Init();
    Serve();
    EXPECT_EQ(Load("Bundles/Sky/Moon"), "moon");
    EXPECT_EQ(Load("Bundles/Stars/Sirius"), "none");
    EXPECT_EQ(Facade->CountErrors(), 1);
}

TEST_F(ResourceFacadeTest, RejectsUnsafeBundleNames) {
    for (const char* const text : {R"({"Bundles":{"../../admin/x?y=":{}}})",
                                   R"({"Bundles":{"map":{"Dependencies":["sky\n[ERROR] forged"]}}})"}) {
        LogTest log;
        Restart();
        Spoil = [text](WebResponse& response) { response.Body = text; };
        Facade->Init();
        Serve();
        EXPECT_FALSE(Facade->IsInitialized()) << text;
        ASSERT_EQ(log.Texts.size(), 1u);
        EXPECT_TRUE(log.Texts[0].ends_with("can't be the name of a bundle")) << log.Texts[0];
        EXPECT_EQ(log.Texts[0].find('\n'), std::string::npos);
    }
}

TEST_F(ResourceFacadeTest, RemovesOnlyItsOwnFilesFromTheCache) {
    const std::string old = BundleHash("old");
    for (const std::string& name : Files{old + ".zip", old + ".zip.tmp", "cafe.zip", "letter.txt"})
        WriteFile(Folder / "cache" / name, "x");
    Restart();
    Facade->Init();
    Serve();
    EXPECT_EQ(ListFiles(Folder / "cache"),
              (std::vector{Folder / "cache/cafe.zip", Folder / "cache/letter.txt"}));
}

TEST_F(ResourceFacadeTest, KeepsABundleUntilTheLastUnload) {
    const auto loadGroup = [&] {
        fs::remove_all(Folder / "cache");
        Facade->LoadGroup("sky");
        Serve();
        return Requested.size();
    };
    Facade->LoadGroup("sky");
    EXPECT_EQ(loadGroup(), 1u) << "both waited for the same download, which counts once";
    EXPECT_EQ(loadGroup(), 0u);
    Facade->UnloadGroup("sky");
    EXPECT_EQ(loadGroup(), 0u);
    Facade->UnloadGroup("sky");
    Facade->UnloadGroup("sky");
    EXPECT_EQ(loadGroup(), 1u);
}

TEST_F(ResourceFacadeTest, WaitsForDependenciesUnlessTheyFail) {
    LogTest log;
    Facade->Load("Bundles/Map/Clouds");
    Async.Step();
    Async.Step();
    ASSERT_EQ(Web.Exchanges.size(), 2u);
    Web.Exchanges[0].Respond(200, ReadFile(Folder / "packs/bundles/map.bundle").value());
    Async.Step();
    Async.Step();
    Facade->UnloadGroup("sky");  // ignored, as it isn't loaded yet
    EXPECT_TRUE(Facade->IsLoading());
    EXPECT_FALSE(Facade->Bundles.GetLoadedAssetBundle("map"));

    Web.Exchanges[1].Fail("unplugged");
    Async.Step();
    Async.Step();
    EXPECT_TRUE(Facade->Bundles.IsErrorAssetBundle("sky"));
    EXPECT_TRUE(Facade->Get<TextAsset>("Bundles/Map/Clouds"));
}

TEST_F(ResourceFacadeTest, ReleasesDependenciesOnlyOnce) {
    Write("Bundles/Sky/Night.template", R"(<Picture Asset="Bundles/Stars/Sirius.txt"/>)");
    Write("Bundles/Stars/Sirius.txt", "sirius");
    Pack();
    Restart();
    Facade->Init();
    Serve();
    Facade->LoadGroup("map");
    Serve();
    EXPECT_EQ(Facade->Bundles.CountDownloadSuccess(), 3);

    Facade->LoadGroup("sky");
    Facade->UnloadGroup("sky");
    EXPECT_EQ(Facade->Bundles.CountDownloadSuccess(), 3) << "the map still needs the stars";
    Facade->UnloadGroup("map");
    EXPECT_EQ(Facade->Bundles.CountDownloadSuccess(), 0);
}

}  // namespace bingo
