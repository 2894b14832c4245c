#pragma once
#include <memory>
#include <string>

namespace bingo {

class Texture;
struct Device;
struct Pixels;

// A decoded picture, to be added to an atlas.
class IAtlasSprite {
  public:
    virtual ~IAtlasSprite() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual const Pixels* Native() const = 0;  // null if it couldn't be decoded
};

// Keeps pictures of one size, by name.
class IAtlasBuilder {
  public:
    virtual ~IAtlasBuilder() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    // Copies the sprite, and replaces an earlier one of the same name.
    virtual void AddSprite(const std::string& name, const IAtlasSprite& sprite) = 0;
    virtual bool HasSprite(const std::string& name) const = 0;
    virtual void SetUITextureById(const std::string& id, Texture& container) const = 0;
};

// Decodes pictures and creates atlases for the image client.
class IAtlasBuilderFactory {
  public:
    virtual ~IAtlasBuilderFactory() = default;
    virtual std::shared_ptr<IAtlasBuilder> CreateAtlasBuilder(int width, int height) = 0;  // may throw
    virtual std::unique_ptr<IAtlasSprite> CreateSprite(std::string_view imageData) = 0;
};

// The factory for PNG and JPEG. Refuses pictures and sizes that the device can't draw. All its atlases share
// their pictures by name: adding a sprite again replaces the picture at every size, even where it is shown.
class AtlasBuilderFactory final : public IAtlasBuilderFactory {
  public:
    explicit AtlasBuilderFactory(const Device& device);

    std::shared_ptr<IAtlasBuilder> CreateAtlasBuilder(int width, int height) override;
    std::unique_ptr<IAtlasSprite> CreateSprite(std::string_view imageData) override;

  private:
    class Atlas;
    struct Stock;
    int MaxSide() const;

    const Device& _device;
    std::shared_ptr<Stock> _stock;
};

}  // namespace bingo
