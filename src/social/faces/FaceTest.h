#pragma once
#include <fmt/ranges.h>

#include "foundation/saving/Files.h"
#include "platform/drawing/Image.h"
#include "platform/system/Resources.h"
#include "social/faces/AvatarModule.h"
#include "social/network/FriendPages.h"

namespace bingo {

// Returns whose face a widget shows: "fox" for the picture fox.png, "anonymous" for any other, "blank" for
// none.
inline std::string WhoseFace(const Texture& widget) {
    const auto* const atlas = dynamic_cast<const Image*>(widget.Picture.get());
    if (!atlas)
        return "blank";
    const Pixels all = atlas->Read();
    const int left = int(widget.Uv.X * float(all.Width));
    const int top = all.Height - int(widget.Uv.Y * float(all.Height)) - FaceSize;
    Pixels face(FaceSize, FaceSize);
    for (int y = 0; y < FaceSize; ++y)
        std::copy_n(all.At(left, top + y), FaceSize, face.At(0, y));
    for (const auto& file : std::filesystem::directory_iterator(ContentFolder() + "pictures"))
        if (ReadPicture(ReadFile(file).value(), FaceSize, FaceSize) == face)
            return file.path().stem();
    return "anonymous";
}

// Returns the faces shown below an object, in order: "fox duck".
inline std::string ShownFaces(const SceneObject& parent) {
    std::vector<std::string> names;
    for (const AvatarModule* const face : parent.FindAllBelow<AvatarModule>())
        if (face->Object().IsActive())
            names.push_back(WhoseFace(*face->ImageAvatar));
    return fmt::format("{}", fmt::join(names, " "));
}

}  // namespace bingo
