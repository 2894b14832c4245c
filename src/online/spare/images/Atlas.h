#pragma once
#include <memory>
#include <string>

namespace bingo {

class Texture;
struct Device;
struct Pixels;

// A picture on its way into an atlas.
class IAtlasSprite {
  public:
    virtual ~IAtlasSprite() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual const Pixels* Native() const = 0;  // none when its bytes could not be decoded
};

// Keeps pictures of one size, by name.
class IAtlasBuilder {
  public:
    virtual ~IAtlasBuilder() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual void AddSprite(const std::string& name, const IAtlasSprite& sprite) = 0;  // copies; or replaces
    virtual bool HasSprite(const std::string& name) const = 0;
    virtual void SetUITextureById(const std::string& id, Texture& container) const = 0;
};

// All that the image client knows of pictures.
class IAtlasBuilderFactory {
  public:
    virtual ~IAtlasBuilderFactory() = default;
    virtual std::shared_ptr<IAtlasBuilder> CreateAtlasBuilder(int width, int height) = 0;  // may throw
    virtual std::unique_ptr<IAtlasSprite> CreateSprite(std::string_view imageData) = 0;
};

// Ours, for PNG and JPEG. It refuses pictures and sizes that the device could not draw. A name stands for one
// picture in all its atlases: a sprite that is added again replaces it at every size, also where it is shown.
class AtlasBuilderFactory final : public IAtlasBuilderFactory {
  public:
    explicit AtlasBuilderFactory(const Device& device);

    std::shared_ptr<IAtlasBuilder> CreateAtlasBuilder(int width, int height) override;
    std::unique_ptr<IAtlasSprite> CreateSprite(std::string_view imageData) override;

  private:
    class Atlas;
    struct Stock;
    int LargestSide() const;

    const Device& _device;
    std::shared_ptr<Stock> _stock;
};

}  // namespace bingo
