#include "online/spare/images/ImageLibClient.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "foundation/LogTest.h"
#include "foundation/saving/Bytes.h"
#include "online/request/RequestTest.h"
#include "online/spare/images/BulkImageLoader.h"
#include "online/spare/images/ImagesTest.h"
#include "platform/system/Device.h"

namespace bingo {
namespace {

using namespace std::chrono_literals;
using enum ImageDownloadState;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

constexpr auto Monday = "Mon, 04 Jan 2027 10:00:00 GMT";

// A full disk: while this object exists, writing fails once a file would exceed the given size.
class FullDisk {
  public:
    explicit FullDisk(rlim_t bytes) : _onSignal(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit limit{bytes, _before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &_before);
        std::signal(SIGXFSZ, _onSignal);
    }

  private:
    void (*_onSignal)(int);
    rlimit _before;
};

class ImageLibClientTest : public RequestTest {
  protected:
    ImageLibClientTest() { Restart(); }
    void Restart() {
        Images.reset();
        Images.emplace(Factory, Atlases.emplace(ThisDevice), Time).Init(Data.Path());
    }
    void Pass(TimeSpan span) { Time.SetUtcNow(Time.UtcNow() + span); }

    ImageEntryPtr Get(const std::string& name = "logo") {
        return Images->GetImage(name, 0, 0, Placeholder, 60, false);
    }
    const WebRequest& Next() {
        EXPECT_TRUE(Images->Tick());
        return Sent();
    }
    void Serve(std::string body, int status = 200, HeaderMap headers = {}) {
        Next();
        Respond(std::move(body), status, std::move(headers));
    }
    void Resolve(const std::string& hash = "a", const std::string& name = "logo") {
        Serve(fmt::format(R"({{"nameToInfo":{{"{}":{{"hash":"{}","url":"HTTPS://cdn.example/1"}}}}}})", name,
                          hash));
    }
    // Downloads an image without a placeholder, so that its entry has the record from the services.
    void Fetch(const std::string& name = "logo") {
        Images->DownloadImage(name, 60);
        Resolve("a", name);
        Serve(PngOf(Red), 200, {{"last-modified", Monday}});
    }
    DirectoryPersistor Files() const { return DirectoryPersistor(Data / "images"); }

    LogTest Logged;
    ThrowAwayFolder Data;
    Device ThisDevice{.MaxTextureSide = 64};
    const std::string Placeholder = PngOf(Grey, 4, 4);
    std::optional<AtlasBuilderFactory> Atlases;
    std::optional<ImageLibClient> Images;
};

TEST_F(ImageLibClientTest, RequestsFiftyNamesAtATimeUrgentFirst) {
    for (int i = 0; i < 59; ++i)
        Images->DownloadImage(std::to_string(i), 60, false);
    Images->DownloadImage("58", 60, false);
    Images->DownloadImage("urgent", 60);

    EXPECT_THAT(Next().Url, HasSubstr("/cms/imagelib/getimageurls?names=urgent,0,1,"));
    EXPECT_THAT(Next().Url, EndsWith(",47,48"));
    EXPECT_TRUE(Images->IsDownloading("48"));
    Respond("{}");
    EXPECT_FALSE(Images->IsDownloading("48"));
    EXPECT_THAT(Next().Url, EndsWith("=49,50,51,52,53,54,55,56,57,58"));
    Respond("{}");
    EXPECT_FALSE(Images->Tick());
    EXPECT_EQ(Web.Exchanges.size(), 2u);
}

TEST_F(ImageLibClientTest, KeepsBadResultsForTenSeconds) {
    const auto download = [this](std::string body, int status, int times) {
        Resolve();
        EXPECT_EQ(Get()->state, QUEUED_DOWNLOAD);
        for (int i = 0; i < times; ++i)
            Serve(body, status);
    };
    const struct {
        std::function<void()> Cause;
        ImageDownloadState State, Remembered;
    } cases[] = {
        {[&] { Serve("", 500); }, CHECKED_RESOLVE_FAILED, CHECKED_RESOLVE_FAILED},
        {[&] { Serve("{}"); }, CHECKED_RESOLVE_SERVER_BROKEN, CHECKED_RESOLVE_FAILED},
        {[&] { Serve(R"({"nameToInfo":{"logo":null}})"); }, CHECKED_NAME_NOT_FOUND, CHECKED_NAME_NOT_FOUND},
        {[&] { Serve(R"({"nameToInfo":{"logo":{"url":"file:///a"}}})"); }, CHECKED_URL_FAILED,
         CHECKED_NAME_NOT_FOUND},
        {[&] { download("", 404, 1); }, CHECKED_URL_FAILED, CHECKED_URL_FAILED},
        {[&] { download("", 200, 1); }, CHECKED_URL_FAILED, CHECKED_URL_FAILED},
        {[&] { download("", 304, 1); }, CHECKED_URL_FAILED, CHECKED_URL_FAILED},
        {[&] { download("<html>", 200, 3); }, CHECKED_URL_FAILED, CHECKED_URL_FAILED},
        {[&] { download(PngOf(Red, 65, 1), 200, 3); }, CHECKED_URL_FAILED, CHECKED_URL_FAILED},
        {[&] {
             Serve(R"({"nameToInfo":{"logo":{"url":"https://a","width":2000000000}}})");
             Serve(PngOf(Red));
         },
         CHECKED_URL_FAILED, CHECKED_URL_FAILED}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        Restart();
        const ImageEntryPtr logo = Get();
        each.Cause();
        EXPECT_EQ(logo->state, each.State);

        Pass(9s);
        EXPECT_EQ(Get()->state, each.Remembered);
        EXPECT_EQ(ColourOf(Get()), Grey);
        EXPECT_FALSE(Images->Tick());
        Pass(1s);
        EXPECT_EQ(Get()->state, RESOLVING_NAME);
    }
}

TEST_F(ImageLibClientTest, KeepsUnchangedImages) {
    Fetch();
    EXPECT_TRUE(Web.Exchanges.back().Request.Headers.empty());
    Restart();
    const ImageEntryPtr logo = Get();
    EXPECT_EQ(logo->imageSource, ImageSource::FILECACHE);
    EXPECT_FALSE(Images->Tick());

    Pass(60s);
    Get();
    Resolve("a");
    EXPECT_FALSE(Images->Tick());

    Pass(10s);
    Get();
    Resolve("b");
    EXPECT_THAT(Next().Headers, ElementsAre(testing::Pair("If-Modified-Since", Monday)));
    Respond("", 304);
    EXPECT_EQ(logo->state, CHECKED_UP_TO_DATE);

    Pass(10s);
    Get();
    Resolve("c");
    Serve("", 500);
    EXPECT_EQ(Get()->state, CHECKED_URL_FAILED);
    EXPECT_EQ(ColourOf(logo), Red);

    Pass(10s);
    Get();
    Resolve("c");
    Serve(PngOf(Blue));
    EXPECT_EQ(ColourOf(logo), Blue);
    EXPECT_EQ(logo->lastModifiedOn, Monday);
    Restart();
    EXPECT_EQ(ColourOf(Get()), Blue);
}

TEST_F(ImageLibClientTest, DeletesImagesUnusedForAMonth) {
    Get("waiting");
    Fetch("kept");
    Fetch("forgotten");
    const std::string manifest = Files().Load(ImageCache::MANIFEST_FILE_NAME).value();
    EXPECT_THAT(manifest, HasSubstr(R"("kept":{"atlasBuilder":null,"imageDto":{"name":"kept")"));
    EXPECT_THAT(manifest, Not(HasSubstr("waiting")));

    Pass(std::chrono::days(31));
    Restart();
    EXPECT_TRUE(Files().HasKey("forgotten"));
    EXPECT_TRUE(Images->GetImageState("kept"));
    Restart();
    EXPECT_FALSE(Files().HasKey("forgotten"));
    EXPECT_FALSE(Images->GetImageState("forgotten"));
    EXPECT_EQ(ColourOf(Get("kept")), Red);

    Images->ClearCache();
    EXPECT_TRUE(std::filesystem::is_empty(Data / "images"));
}

TEST_F(ImageLibClientTest, DownloadsLostFilesAgain) {
    const std::function<void()> damages[] = {[&] { Files().Save(ImageCache::MANIFEST_FILE_NAME, "{\"lo"); },
                                             [&] { Files().Remove("logo"); },
                                             [&] { Files().Save("logo", "<html>"); }};
    Fetch();
    for (const auto& damage : damages) {
        damage();
        Restart();
        const ImageEntryPtr logo = Get();
        EXPECT_EQ(ColourOf(logo), Grey);
        EXPECT_EQ(logo->state, RESOLVING_NAME);
        Resolve();
        EXPECT_TRUE(Next().Headers.empty());
        Respond(PngOf(Red));
        EXPECT_EQ(ColourOf(logo), Red);
    }
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("image_lib_manifest.json")));
}

TEST_F(ImageLibClientTest, WorksWithoutAWritableFolder) {
    std::filesystem::remove(Data / "images");
    WriteFile(Data / "images", "in the way");
    for (const std::size_t start : {1, 2}) {  // first saving fails, then opening the folder
        Fetch();
        Fetch("other");
        EXPECT_EQ(ColourOf(Get()), Red);
        EXPECT_FALSE(Images->Tick());
        EXPECT_EQ(Logged.Texts.size(), start);
        Restart();
    }
    EXPECT_EQ(ColourOf(Get()), Grey);
}

TEST_F(ImageLibClientTest, FullDiskLeavesNoPartialOrOldFile) {
    const std::string changed = PngOf(Blue);
    // First the picture doesn't fit, then the manifest.
    for (const std::size_t diskSize : {changed.size() / 2, changed.size()}) {
        Fetch();
        Pass(60s);
        const ImageEntryPtr logo = Get();
        Resolve("b");
        {
            const FullDisk full(diskSize);
            Serve(changed);
        }
        EXPECT_EQ(ColourOf(logo), Blue);
        EXPECT_FALSE(Images->Tick());
        EXPECT_FALSE(Files().HasKey("logo"));

        Restart();
        EXPECT_FALSE(Images->GetImageState("logo"));
    }
    EXPECT_THAT(Logged.Texts,
                ElementsAre(HasSubstr("without a file cache"), HasSubstr("without a file cache")));
}

TEST_F(ImageLibClientTest, BulkLoaderWaitsOnlyForDownloads) {
    std::optional<std::vector<ImageEntryPtr>> loaded;
    const auto loaderOf = [&](std::vector<BulkImageLoader::ImageToLoad> images) {
        loaded.reset();
        return BulkImageLoader::LoadImagesAsync(*Images, images, 10, [&](const auto& all) { loaded = all; });
    };
    EXPECT_FALSE(loaderOf({}).Advance());
    EXPECT_THAT(loaded.value(), testing::IsEmpty());

    Fetch();
    const ImageEntryPtr logo = Get();
    Pass(599s);
    EXPECT_FALSE(loaderOf({{"logo"}, {"logo"}}).Advance());
    EXPECT_THAT(loaded.value(), ElementsAre(logo, logo));

    Pass(1s);
    Routine<> loader = loaderOf({{"logo"}, {"without placeholder"}});
    EXPECT_TRUE(loader.Advance());
    EXPECT_THAT(Next().Url, EndsWith("=logo,without%20placeholder"));
    Respond("{}");
    EXPECT_THROW(loader.Advance(), std::invalid_argument);
    EXPECT_FALSE(loaded);
}

TEST_F(ImageLibClientTest, KeepsNoFilesWithoutAManifest) {
    Fetch();
    for (const auto& file : std::filesystem::recursive_directory_iterator(Data / "images"))
        if (file.path().filename() == ToEncodedString(ImageCache::MANIFEST_FILE_NAME)) {
            std::filesystem::remove(file);
            WriteFile(file.path() / "in the way", "");
            break;
        }
    Fetch("other");
    EXPECT_FALSE(Files().HasKey("logo") || Files().HasKey("other"));
    EXPECT_EQ(ColourOf(Get("other")), Red);
}

TEST_F(ImageLibClientTest, EscapesNamesInPathsAndQueries) {
    Fetch("../../a&b,c");
    EXPECT_THAT(Web.Exchanges.front().Request.Url, EndsWith("?names=..%2F..%2Fa%26b%2Cc"));
    EXPECT_THAT(ListFiles(Data.Path()), testing::IsEmpty());
    Restart();
    EXPECT_EQ(ColourOf(Get("../../a&b,c")), Red);
}

TEST_F(ImageLibClientTest, GivenAddressesDontAffectOtherNames) {
    const ImageEntryPtr logo = Get();
    Next();
    const ImageEntryPtr face = Images->GetImageFromURL("face", "https://faces.example/1", 2, 3,
                                                       *Atlases->CreateSprite(Placeholder), 60, true);
    EXPECT_EQ(logo->state, RESOLVING_NAME);
    EXPECT_EQ(face->state, QUEUED_DOWNLOAD);

    Respond(R"({"nameToInfo":{"logo":null}})");
    Serve(R"({"nameToInfo":{"face":null}})");
    EXPECT_EQ(Next().Url, "https://faces.example/1");
    Respond(PngOf(Blue));
    EXPECT_EQ(face->state, CHECKED_UP_TO_DATE);
    EXPECT_EQ(ColourOf(face), Blue);
    EXPECT_EQ(Images->GetAtlasByImageName("face"), Images->GetAtlasBySize(2, 3));

    Images->GetImageFromURL("logo", "https://faces.example/2", 2, 3, *Atlases->CreateSprite(Placeholder), 60,
                            true);
    EXPECT_EQ(Next().Url, "https://faces.example/2") << "the library has just said that it has none";
}

TEST_F(ImageLibClientTest, InvalidArgumentsChangeNothing) {
    EXPECT_THROW(Get(""), std::invalid_argument);
    EXPECT_THROW(Images->GetImage("logo", 0, 0, "", 60, false), std::invalid_argument);
    EXPECT_THROW(Images->GetImage("logo", 64, 0, Placeholder, 60, false), std::invalid_argument);
    EXPECT_THROW(Images->GetAtlasByImageName("logo"), std::out_of_range);
    EXPECT_TRUE(Images->IsIdle());
}

TEST_F(ImageLibClientTest, MayBeDestroyedDuringARequest) {
    Factory.GlobalFailureHandlers.push_back([](const RequestInfo&) {
        ADD_FAILURE() << "a missing image is no trouble for the player";
        return true;
    });
    for (const int status : {200, 404}) {
        Get();
        Resolve();
        Next();
        Restart();
        Respond(PngOf(Red), status);
        EXPECT_FALSE(Images->GetImageState("logo"));
    }
}

}  // namespace
}  // namespace bingo
