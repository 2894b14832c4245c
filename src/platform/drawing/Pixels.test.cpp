#include "platform/drawing/Pixels.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include "foundation/saving/Files.h"
#include "foundation/saving/ThrowAwayFolder.h"

namespace bingo {

// A small file may hold a picture that fills the memory.
TEST(Pixels, PicturesOfAnotherSizeAreNotRead) {
    const ThrowAwayFolder folder;
    WritePng(folder / "a.png", Pixels(30, 20));
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormat(0, 30, 20, 32, SDL_PIXELFORMAT_RGB888);
    ASSERT_EQ(IMG_SaveJPG(surface, (folder / "a.jpg").c_str(), 90), 0);
    SDL_FreeSurface(surface);
    for (const char* const name : {"a.png", "a.jpg"}) {
        const std::string file = ReadFile(folder / name).value();
        const std::optional<Pixels> picture = ReadPicture(file, 30, 20);
        ASSERT_TRUE(picture) << name;
        EXPECT_EQ(picture->Width, 30);
        EXPECT_EQ(picture->Height, 20);
        EXPECT_FALSE(ReadPicture(file, 20, 30)) << name;
        EXPECT_TRUE(ReadPictureUpTo(file, 30)) << name;
        EXPECT_FALSE(ReadPictureUpTo(file, 29)) << name;
    }
}

}  // namespace bingo
