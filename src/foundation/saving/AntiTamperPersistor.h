#pragma once
#include <functional>
#include <memory>

#include "foundation/saving/Compress.h"
#include "foundation/saving/Encrypt.h"
#include "foundation/saving/Persistors.h"
#include "foundation/saving/Sign.h"

namespace bingo {

// Keeps a value for each user and key so that a player can neither read nor change it unnoticed. A save
// is beside the one before it until it is complete, so whenever the game is killed, the last finished one
// is there.
class AntiTamperPersistor {
  public:
    // What stands between the value and the disk. A test can take some of it away.
    struct Layers {
        std::function<std::unique_ptr<ISymmetricEncrypt>(std::string_view key)> EncryptorFunc;
        std::function<std::unique_ptr<ISign>(std::string_view key)> SignerFunc;  // its key has 16 bytes
        std::shared_ptr<const ICompress> Compressor;
    };
    static Layers DefaultLayers();

    static constexpr int DefaultChunkSize = 6144;
    static constexpr int MinChunkSize = 64;
    static constexpr int MaxChunkSize = 1048576;

    // A chunk size beyond the limits becomes the nearest within.
    explicit AntiTamperPersistor(IRawPersistor& rawPersistor, int maxChunkSize = DefaultChunkSize,
                                 Layers layers = DefaultLayers());

    // The key has at most 40 bytes.
    void Save(std::int64_t userId, std::string_view key, std::string_view data);

    // None when nothing was saved. Throws "Tampering Detected." when it is not as it was saved.
    std::optional<std::string> Load(std::int64_t userId, std::string_view key) const;

  private:
    class Records;

    IRawPersistor& _rawPersistor;
    int _maxChunkSize;
    Layers _layers;
};

}  // namespace bingo
