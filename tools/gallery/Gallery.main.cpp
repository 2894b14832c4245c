// bingo-gallery [PAGE [OPERATION...]]: shows what screens are made of, page by page. An OPERATION does
// what a button of the page would:
//
//     bingo-gallery Popups SpeakFrench ShowError --shot error.png --at 1
//
// bingo-gallery --shots FOLDER: writes a picture of each page, and needs no display.
#include <fmt/ranges.h>

#include <algorithm>
#include <filesystem>
#include <iostream>

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "main/BingoApplicationStandard.h"
#include "platform/drawing/Window.h"
#include "platform/system/WebTest.h"
#include "tools/gallery/GalleryPages.h"

namespace bingo {
namespace {

void TakeShots(Window& window, Scene& scene, Gallery& gallery, const std::filesystem::path& folder) {
    constexpr int Steps = 24;  // by then most animations are under way
    std::filesystem::create_directories(folder);
    for (const std::string& page : Gallery::Pages) {
        gallery.Show(page);
        for (int i = 0; i < Steps; ++i)
            scene.Step();
        window.TakeShot(scene, folder / (page + ".png"));
    }
}

void Run(ScreenOptions options) {
    const std::vector<std::string>& others = options.Others;
    const bool takesShots = others.size() == 2 && others[0] == "--shots";
    const bool hasPage = !others.empty() && std::ranges::count(Gallery::Pages, others[0]) == 1;
    if (!others.empty() && !takesShots && !hasPage)
        throw std::runtime_error(
            fmt::format("usage: bingo-gallery [PAGE [OPERATION…] | --shots FOLDER]\npages: {}",
                        fmt::join(Gallery::Pages, " ")));
    if (takesShots)
        options.Shot = others[1];

    Device device;
    Window window("Gallery", options, device);
    Clock time(window.Pace());
    WebClientTest web;
    HeadlessDesktop desktop;
    BingoApplicationStandard services({device, time, window.Screen(), web, desktop});
    Scene& scene = services.Stage();
    const Pack builtIn(BuiltInPack());
    Gallery& gallery = Gallery::Open(scene, builtIn);
    if (takesShots)
        return TakeShots(window, scene, gallery, others[1]);
    if (hasPage)
        gallery.Show(others[0]);
    while (BingoService::ResourceFacade->IsLoading())
        scene.Step();  // the operations may show what is loading
    for (std::size_t i = 1; i < others.size(); ++i)
        if (!gallery.Stage->Children().back()->SendMessage(others[i]))
            throw std::runtime_error(fmt::format("{} has no operation {}", others[0], others[i]));
    window.Run(scene);
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    try {
        bingo::Run(bingo::ScreenOptions::Read(count, arguments));
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
