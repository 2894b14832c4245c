// bingo-faces TABLE OUT: draws the pictures that the stand-in social network serves, each a square PNG.
#include <SDL_image.h>

#include <iostream>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"

namespace bingo {

struct NetworkPicture {
    Text Name;
    Text Drawing;  // path of an SVG, relative to the table's folder
    std::int32_t Size = 0;
};
FIELDS(NetworkPicture, Name, Drawing, Size)

namespace {

void Draw(const std::filesystem::path& drawing, int size, const std::filesystem::path& png) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> file(SDL_RWFromFile(drawing.c_str(), "rb"),
                                                                  SDL_RWclose);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> picture(
        file ? IMG_LoadSizedSVG_RW(file.get(), size, size) : nullptr, SDL_FreeSurface);
    if (!picture || IMG_SavePNG(picture.get(), png.c_str()) != 0)
        throw std::runtime_error(drawing.string() + ": " + SDL_GetError());
    if (picture->w != size || picture->h != size)
        throw std::runtime_error(drawing.string() + " is not square");
}

void DrawAll(const std::filesystem::path& table, const std::filesystem::path& out) {
    std::filesystem::create_directories(out);
    for (const NetworkPicture& picture : FromCsv<NetworkPicture>(ReadFile(table).value(), {.File = table}))
        Draw(table.parent_path() / picture.Drawing.c_str(), picture.Size, out / (picture.Name + ".png"));
}

}  // namespace
}  // namespace bingo

int main(int count, char** arguments) {
    if (count != 3) {
        std::cerr << "usage: bingo-faces TABLE OUT\n";
        return 2;
    }
    try {
        bingo::DrawAll(arguments[1], arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
