#include "online/request/TamperProofing.h"

#include <fmt/format.h>

#include "foundation/saving/Bytes.h"
#include "foundation/saving/Hash.h"
#include "foundation/saving/LittleEndian.h"
#include "foundation/text/Utf8.h"

namespace bingo {

std::string MakeSecret() {
    return ToHexString(RandomBytes(16));
}

std::string TamperProofing::CalculateSignature(std::string_view payload, std::string_view ownerUserId) const {
    std::string bytes;
    for (const char16_t unit : ToUtf16(std::string(payload).append(ownerUserId).append(_secret)))
        bytes += ToLittleEndian(unit);
    return fmt::format("{:016X}", FromLittleEndian<std::uint64_t>(Sha1Hash(bytes)));
}

std::string TamperProofing::Sign(std::string_view payload, std::string_view ownerUserId) const {
    return CalculateSignature(payload, ownerUserId).append(payload);
}

bool TamperProofing::TryGetParts(std::string_view signedPayload, std::string_view& payload,
                                 std::string_view& signature) {
    constexpr std::size_t SignatureLength = 16;
    const bool isSigned = signedPayload.size() >= SignatureLength;
    signature = isSigned ? signedPayload.substr(0, SignatureLength) : "";
    payload = isSigned ? signedPayload.substr(SignatureLength) : "";
    return isSigned;
}

}  // namespace bingo
