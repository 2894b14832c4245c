#include "online/spare/images/Atlas.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>

#include "platform/drawing/Image.h"
#include "platform/system/Device.h"
#include "platform/widgets/Widgets.h"

namespace bingo {
namespace {

// A picture in memory, if it could be decoded.
class DecodedSprite final : public IAtlasSprite {
  public:
    explicit DecodedSprite(std::optional<Pixels> pixels) : _pixels(std::move(pixels)) {}

    int Width() const override { return _pixels ? _pixels->Width : 0; }
    int Height() const override { return _pixels ? _pixels->Height : 0; }
    const Pixels* Native() const override { return _pixels ? &*_pixels : nullptr; }

  private:
    std::optional<Pixels> _pixels;
};

}  // namespace

// Shared by the atlases of a factory: their sheets, and a copy of each picture in each of its sizes.
struct AtlasBuilderFactory::Stock {
    Packer Sheets;
    std::multimap<std::string, std::shared_ptr<Image>> Copies;

    auto CopiesOf(const std::string& name) const {
        const auto [first, end] = Copies.equal_range(name);
        return std::ranges::subrange(first, end) | std::views::values;
    }
};

// An atlas: the copies of one size.
class AtlasBuilderFactory::Atlas final : public IAtlasBuilder {
  public:
    Atlas(int width, int height, std::shared_ptr<Stock> stock)
        : _width(width), _height(height), _stock(std::move(stock)) {}

    int Width() const override { return _width; }
    int Height() const override { return _height; }
    bool HasSprite(const std::string& name) const override { return Find(name) != nullptr; }

    void AddSprite(const std::string& name, const IAtlasSprite& sprite) override {
        const Pixels* const picture = sprite.Native();
        if (!picture)
            throw std::invalid_argument("The sprite for \"" + name + "\" has no picture");
        for (const auto& copy : _stock->CopiesOf(name))
            copy->Write(0, 0, Scale(*picture, copy->Piece().Width, copy->Piece().Height));
        if (!HasSprite(name))
            _stock->Copies.emplace(
                name, std::make_shared<Image>(_stock->Sheets.Add(Scale(*picture, _width, _height))));
    }

    void SetUITextureById(const std::string& id, Texture& container) const override {
        if (const std::shared_ptr<Image> copy = Find(id)) {
            container.Picture = copy;
            container.Uv = {0, 0, 1, 1};
        }
    }

  private:
    std::shared_ptr<Image> Find(const std::string& name) const {
        for (const auto& copy : _stock->CopiesOf(name))
            if (copy->Piece().Width == _width && copy->Piece().Height == _height)
                return copy;
        return nullptr;
    }

    int _width, _height;
    std::shared_ptr<Stock> _stock;
};

AtlasBuilderFactory::AtlasBuilderFactory(const Device& device)
    : _device(device), _stock(std::make_shared<Stock>()) {}

std::shared_ptr<IAtlasBuilder> AtlasBuilderFactory::CreateAtlasBuilder(int width, int height) {
    if (std::min(width, height) < 1 || std::max(width, height) > MaxSide())
        throw std::out_of_range(fmt::format("This device can't draw a picture of {} by {}", width, height));
    return std::make_shared<Atlas>(width, height, _stock);
}

std::unique_ptr<IAtlasSprite> AtlasBuilderFactory::CreateSprite(std::string_view imageData) {
    return std::make_unique<DecodedSprite>(ReadPictureUpTo(imageData, MaxSide()));
}

int AtlasBuilderFactory::MaxSide() const {
    return _device.MaxTextureSide - 2 * Sheet::Border;
}

}  // namespace bingo
