#include "foundation/saving/AntiTamperPersistor.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/Log.h"
#include "foundation/saving/Hash.h"
#include "foundation/saving/LittleEndian.h"

namespace bingo {
namespace {

// Changing these numbers, or the order of the kinds, makes the saved data of all players unreadable.
constexpr std::uint64_t K0 = 0xF6E9A0976DEB96C0;
constexpr std::uint64_t K1 = 0xF03D45C32452D905;
constexpr std::uint64_t K2 = 0x0FEF54F91777CF02;
constexpr std::uint64_t K3 = 0x29531FFC51245E4E;

// The kinds of records of a value: a few numbers and signatures, and the value itself in chunks. The last two
// aren't stored, but used to make the signer's key.
enum class Kind : char {
    LastSaveNumber = 1,
    CompressedSignature,
    EncryptedSignature,
    ChunkCount,
    LastChunkSize,
    ChunkSize,
    Chunk,
    SignKey1,
    SignKey2,
};

void Require(bool isAsSaved) {
    if (!isAsSaved)
        throw std::runtime_error("Tampering Detected.");
}
template <class T>
T Require(std::optional<T> found) {
    Require(found.has_value());
    return *std::move(found);
}

}  // namespace

// The records of one user and key. Numbers after the kind identify a record: none, {save} or {chunk, save}.
class AntiTamperPersistor::Records {
  public:
    using Numbers = std::initializer_list<std::int32_t>;

    Records(const AntiTamperPersistor& owner, std::int64_t userId, std::string_view key)
        : _store(owner._rawPersistor), _userAndKey(ToLittleEndian(userId).append(key)) {
        const std::string keyAndUser = std::string(key) + ToLittleEndian(userId);
        Encryptor =
            owner._layers.EncryptorFunc(ToLittleEndian(XxHashEx::Hash(keyAndUser, K2) ^ K1) + keyAndUser);
        Signer =
            owner._layers.SignerFunc(ToLittleEndian(XxHashEx::Hash(RawKey(Kind::SignKey1, {}), K1) ^ K0) +
                                     ToLittleEndian(XxHashEx::Hash(RawKey(Kind::SignKey2, {}), K2) ^ K3));
    }

    void Write(Kind kind, Numbers numbers, std::string_view payload) const {
        const std::string encrypted = Encryptor->Encrypt(payload);
        _store.Save(RawKey(kind, numbers), Signer->Sign(encrypted) + encrypted);
    }
    // Encrypts the number twice: existing saves depend on it.
    void WriteInt(Kind kind, Numbers numbers, std::int32_t value) const {
        Write(kind, numbers, Encryptor->Encrypt(ToLittleEndian(value)));
    }

    std::optional<std::string> Read(Kind kind, Numbers numbers) const {
        const std::optional<std::string> record = _store.Load(RawKey(kind, numbers));
        if (!record)
            return std::nullopt;

        const std::size_t signatureSize = Signer->SignatureBytesCount();
        Require(record->size() > signatureSize);
        const std::string_view encrypted = std::string_view(*record).substr(signatureSize);
        Require(Signer->IsSigned(encrypted, std::string_view(*record).substr(0, signatureSize)));
        return Encryptor->Decrypt(encrypted);
    }
    std::optional<std::int32_t> ReadInt(Kind kind, Numbers numbers) const {
        const std::optional<std::string> payload = Read(kind, numbers);
        if (!payload)
            return std::nullopt;
        return FromLittleEndian<std::int32_t>(Encryptor->Decrypt(*payload));
    }

    // Returns the number for the next save. Starts again from 0 if the last number is damaged, as otherwise
    // nothing could be saved under this key any more.
    std::int32_t FindNextSaveNumber() const {
        try {
            const std::int32_t lastSave = ReadInt(Kind::LastSaveNumber, {}).value_or(-1);
            Require(lastSave >= -1 && lastSave < INT32_MAX);
            return lastSave + 1;
        } catch (const std::exception& error) {
            LogWarning(fmt::format("The number of the last save can't be read: {}", error.what()));
            return 0;
        }
    }

    // Removes saves, newest first, until one is missing. Within a save the last chunk goes first and the
    // chunk count last, so that a later run can continue if this one is killed.
    void ClearSavesUpTo(std::int32_t save) const {
        for (; save >= 0; --save) {
            const std::int32_t chunkCount = ReadInt(Kind::ChunkCount, {save}).value_or(0);
            if (chunkCount < 1)
                return;
            std::int32_t chunk = 0;  // counted anew, since a forged chunkCount could take hours
            while (chunk < chunkCount && _store.Load(RawKey(Kind::Chunk, {chunk, save})))
                ++chunk;
            while (chunk > 0)
                _store.Remove(RawKey(Kind::Chunk, {--chunk, save}));
            for (const Kind kind : {Kind::ChunkSize, Kind::CompressedSignature, Kind::EncryptedSignature,
                                    Kind::LastChunkSize, Kind::ChunkCount})
                _store.Remove(RawKey(kind, {save}));
        }
    }

    std::unique_ptr<ISymmetricEncrypt> Encryptor;
    std::unique_ptr<ISign> Signer;

  private:
    std::string RawKey(Kind kind, Numbers numbers) const {
        std::string name(16, static_cast<char>(kind));
        for (const std::int32_t number : numbers)
            name += ToLittleEndian(number);
        const std::string half = ToLittleEndian(XxHashEx::Hash(name + _userAndKey, K0) ^ K3);
        return half + ToLittleEndian(XxHashEx::Hash(half + name, K2) ^ K1);
    }

    IRawPersistor& _store;
    std::string _userAndKey;
};

AntiTamperPersistor::Layers AntiTamperPersistor::DefaultLayers() {
    return {
        .EncryptorFunc = [](std::string_view key) { return std::make_unique<BlowfishEncryptor>(key); },
        .SignerFunc =
            [](std::string_view key) {
                return std::make_unique<XxHashSigner>(FromLittleEndian<std::uint64_t>(key),
                                                      FromLittleEndian<std::uint64_t>(key.substr(8)));
            },
        .Compressor = std::make_shared<SnappyCompressor>(),
    };
}

AntiTamperPersistor::AntiTamperPersistor(IRawPersistor& rawPersistor, int maxChunkSize, Layers layers)
    : _rawPersistor(rawPersistor),
      _maxChunkSize(std::clamp(maxChunkSize, MinChunkSize, MaxChunkSize)),
      _layers(std::move(layers)) {}

void AntiTamperPersistor::Save(std::int64_t userId, std::string_view key, std::string_view data) {
    const Records records(*this, userId, key);
    const std::int32_t save = records.FindNextSaveNumber();

    const std::string compressed = _layers.Compressor->Compress(data);
    const std::string compressedSignature = records.Signer->Sign(compressed);
    const std::string encrypted = records.Encryptor->Encrypt(compressed);

    std::int32_t chunkCount = 0;
    std::string_view chunk;
    for (std::string_view rest = encrypted; !rest.empty(); rest.remove_prefix(chunk.size())) {
        chunk = rest.substr(0, _maxChunkSize);
        records.Write(Kind::Chunk, {chunkCount++, save}, chunk);
    }
    records.WriteInt(Kind::ChunkSize, {save}, _maxChunkSize);
    records.Write(Kind::CompressedSignature, {save}, compressedSignature);
    records.Write(Kind::EncryptedSignature, {save}, records.Signer->Sign(encrypted));
    records.WriteInt(Kind::ChunkCount, {save}, chunkCount);
    records.WriteInt(Kind::LastChunkSize, {save}, static_cast<std::int32_t>(chunk.size()));
    records.WriteInt(Kind::LastSaveNumber, {}, save);  // from here on Load sees the new save

    try {
        records.ClearSavesUpTo(save - 2);
    } catch (const std::exception& error) {
        LogWarning(fmt::format("An old save could not be removed: {}", error.what()));
    }
}

std::optional<std::string> AntiTamperPersistor::Load(std::int64_t userId, std::string_view key) const {
    const Records records(*this, userId, key);
    const std::optional<std::int32_t> lastSave = records.ReadInt(Kind::LastSaveNumber, {});
    if (!lastSave)
        return std::nullopt;

    const std::int32_t save = *lastSave;
    const std::int32_t chunkSize = records.ReadInt(Kind::ChunkSize, {save}).value_or(DefaultChunkSize);
    const std::string compressedSignature = Require(records.Read(Kind::CompressedSignature, {save}));
    const std::string encryptedSignature = Require(records.Read(Kind::EncryptedSignature, {save}));
    const std::int32_t chunkCount = Require(records.ReadInt(Kind::ChunkCount, {save}));
    const std::int32_t lastChunkSize = Require(records.ReadInt(Kind::LastChunkSize, {save}));
    Require(chunkCount > 0);

    std::string encrypted;
    for (std::int32_t i = 0; i < chunkCount; ++i) {
        const std::string chunk = Require(records.Read(Kind::Chunk, {i, save}));
        Require(std::cmp_equal(chunk.size(), i + 1 < chunkCount ? chunkSize : lastChunkSize));
        encrypted += chunk;
    }
    Require(records.Signer->IsSigned(encrypted, encryptedSignature));
    const std::string compressed = records.Encryptor->Decrypt(encrypted);
    Require(records.Signer->IsSigned(compressed, compressedSignature));
    return _layers.Compressor->Decompress(compressed);
}

}  // namespace bingo
