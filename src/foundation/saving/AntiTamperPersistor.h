#pragma once
#include <functional>
#include <memory>

#include "foundation/saving/Compress.h"
#include "foundation/saving/Encrypt.h"
#include "foundation/saving/Persistors.h"
#include "foundation/saving/Sign.h"

namespace bingo {

// A store of values by user and key, encrypted and signed against changes by players. The secrets are in the
// program, so this doesn't stop readers of its code. Each save is written next to the previous one, so the
// last complete save survives if the game is killed.
class AntiTamperPersistor {
  public:
    // The layers between the value and the disk. Tests can replace them.
    struct Layers {
        std::function<std::unique_ptr<ISymmetricEncrypt>(std::string_view key)> EncryptorFunc;
        std::function<std::unique_ptr<ISign>(std::string_view key)> SignerFunc;  // its key has 16 bytes
        std::shared_ptr<const ICompress> Compressor;
    };
    static Layers DefaultLayers();

    static constexpr int DefaultChunkSize = 6144;
    static constexpr int MinChunkSize = 64;
    static constexpr int MaxChunkSize = 1048576;

    // The chunk size is clamped to the limits above.
    explicit AntiTamperPersistor(IRawPersistor& rawPersistor, int maxChunkSize = DefaultChunkSize,
                                 Layers layers = DefaultLayers());

    // The key has at most 40 bytes: Blowfish takes 56, and 16 are added.
    void Save(std::int64_t userId, std::string_view key, std::string_view data);

    // Returns nothing if nothing was saved. Throws if the data was changed.
    std::optional<std::string> Load(std::int64_t userId, std::string_view key) const;

  private:
    class Records;

    IRawPersistor& _rawPersistor;
    int _maxChunkSize;
    Layers _layers;
};

}  // namespace bingo
