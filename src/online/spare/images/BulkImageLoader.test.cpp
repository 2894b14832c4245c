#include "online/spare/images/BulkImageLoader.h"

#include <SDL_image.h>
#include <gmock/gmock.h>
#include <httplib.h>

#include "online/request/RequestFactory.h"
#include "online/spare/images/ImagesTest.h"
#include "platform/system/Device.h"

namespace bingo {
namespace {

std::string JpegOf(const std::string& png) {
    const ThrowAwayFolder folder;
    SDL_Surface* const surface = IMG_Load_RW(SDL_RWFromConstMem(png.data(), int(png.size())), true);
    IMG_SaveJPG(surface, (folder / "picture.jpg").c_str(), 100);
    SDL_FreeSurface(surface);
    return ReadFile(folder / "picture.jpg").value();
}

// An image server on this machine, with two pictures.
class Library {
  public:
    Library() : Url("http://127.0.0.1:" + std::to_string(_server.bind_to_any_port("127.0.0.1"))) {
        Offer("/cms/imagelib/getimageurls", fmt::format(R"({{"nameToInfo": {{
            "red": {{"name": "red", "hash": "1", "url": "{0}/red.png", "width": 16, "height": 16}},
            "blue": {{"name": "blue", "hash": "2", "url": "{0}/blue.jpg"}},
            "unknown": null}}}})",
                                                        Url));
        Offer("/red.png", PngOf(Red, 40, 40));
        Offer("/blue.jpg", JpegOf(PngOf(Blue, 24, 12)));
        _server.set_keep_alive_max_count(1);
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running())
            std::this_thread::yield();
    }
    ~Library() {
        _server.stop();
        _thread.join();
    }

  private:
    void Offer(const std::string& path, std::string body) {
        _server.Get(path,
                    [body](const httplib::Request&, httplib::Response& response) { response.body = body; });
    }
    httplib::Server _server;
    std::thread _thread;

  public:
    const std::string Url;
};

// One run of a program that shows three images.
struct Viewer {
    Viewer(const std::string& url, const ThrowAwayFolder& data, Date now) {
        Time.SetUtcNow(now);
        Factory.ServerRootUrl = url;
        Images.Init(data.Path());
    }
    void Show(const std::vector<ImageEntryPtr>& entries) {
        for (std::size_t i = 0; i < entries.size(); ++i)
            entries[i]->atlasBuilder->SetUITextureById(Wanted[i].name, Textures[i]);
    }
    std::vector<ImageEntryPtr> Load() {
        std::vector<ImageEntryPtr> loaded;
        Routine<> loader =
            BulkImageLoader::LoadImagesAsync(Images, Wanted, 10, [&](const auto& all) { loaded = all; });
        for (int step = 0; step < 100 && loader.Advance(); ++step) {
            Images.Tick();
            Async.Step();
            Web.Wait();
        }
        return loaded;
    }
    std::vector<std::uint32_t> Colours() const {  // rounded, since JPEG isn't exact
        std::vector<std::uint32_t> colours;
        for (const Texture& texture : Textures)
            colours.push_back(ShownIn(texture).Data.back() & Rough);
        return colours;
    }
    static constexpr std::uint32_t Rough = 0xFFF0F0F0;

    const std::vector<BulkImageLoader::ImageToLoad> Wanted{
        {"red", 16, 16, PngOf(Grey)}, {"unknown", 16, 16, PngOf(Grey)}, {"blue", 0, 0, PngOf(Grey)}};
    Texture Textures[3];
    Clock Time;
    RoutineRunner Async;
    WebClient Web;
    CallHelper Calls{Async, Web};
    RequestFactory Factory{Calls, Time, "test-secret"};
    Device ThisDevice;
    AtlasBuilderFactory Atlases{ThisDevice};
    ImageLibClient Images{Factory, Atlases, Time};
};

TEST(BulkImageLoader, LoadsFromTheServerThenFromDisk) {
    const auto arePictures = testing::ElementsAre(Red & Viewer::Rough, Grey, Blue & Viewer::Rough);
    const ThrowAwayFolder data;
    const Date today = FromUnixTime(1'800'000'000);
    std::optional<Library> library(std::in_place);
    const std::string url = library->Url;

    Viewer first(url, data, today);
    std::vector<ImageEntryPtr> entries;
    for (const auto& [name, w, h, placeholder] : first.Wanted)
        entries.push_back(first.Images.GetImage(name, w, h, placeholder, 600, false));
    first.Show(entries);
    EXPECT_THAT(first.Colours(), testing::Each(Grey));
    ASSERT_EQ(first.Load(), entries);
    EXPECT_THAT(first.Colours(), arePictures);
    EXPECT_EQ(entries[1]->state, ImageDownloadState::CHECKED_NAME_NOT_FOUND);

    library.reset();
    for (const int hoursLater : {0, 24}) {  // the files are up to date, then due for a check
        Viewer later(url, data, today + std::chrono::hours(hoursLater));
        entries = later.Load();
        ASSERT_EQ(entries.size(), 3u);
        later.Show(entries);
        EXPECT_THAT(later.Colours(), arePictures);
        EXPECT_EQ(later.Textures[0].Picture->Size(), (Vector2{16, 16}));
        EXPECT_EQ(later.Textures[2].Picture->Size(), (Vector2{24, 12}));
    }
}

TEST(Atlas, ScalingDownAveragesPixels) {
    Pixels stripes(4, 1);
    stripes.Data = {Red, Blue, Red, Red};
    EXPECT_THAT(Scale(stripes, 2, 2).Data, testing::ElementsAre(0xFF7F007F, Red, 0xFF7F007F, Red));
}

}  // namespace
}  // namespace bingo
