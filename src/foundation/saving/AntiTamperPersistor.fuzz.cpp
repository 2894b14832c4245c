#include "foundation/saving/AntiTamperPersistor.h"

#include "foundation/LogTest.h"

using namespace bingo;

namespace {

// A persistor that loads successive records from the input, each with a valid signature. The byte before a
// record is its length.
class InputPersistor : public IRawPersistor {
  public:
    explicit InputPersistor(std::string_view input) : _rest(input) {}

    void Save(std::string_view, std::string_view) override {}
    std::optional<std::string> Load(std::string_view) const override {
        if (_rest.empty())
            return std::nullopt;
        const std::string_view record = _rest.substr(1, static_cast<unsigned char>(_rest[0]));
        _rest.remove_prefix(1 + record.size());
        return NullSigner(1).Sign(record).append(record);
    }
    void Remove(std::string_view) override {}

  private:
    mutable std::string_view _rest;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
    if (size == 0)
        return 0;

    AntiTamperPersistor::Layers layers = AntiTamperPersistor::DefaultLayers();
    layers.SignerFunc = [](std::string_view) { return std::make_unique<NullSigner>(1); };
    if (data[0] % 2 == 0)  // otherwise few inputs would get past the cipher
        layers.EncryptorFunc = [](std::string_view) { return std::make_unique<NullEncryptor>(); };

    InputPersistor input({reinterpret_cast<const char*>(data) + 1, size - 1});
    AntiTamperPersistor persistor(input, AntiTamperPersistor::DefaultChunkSize, layers);
    const LogTest quiet;
    try {
        if (data[0] & 2)
            persistor.Save(1, "key", "value");  // also reads what earlier saves have left
        else
            persistor.Load(1, "key");
    } catch (const std::exception&) {
        // damaged, and detected
    }
    return 0;
}
