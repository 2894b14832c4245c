#pragma once
#include "foundation/fields/Convert.h"

namespace bingo {

std::string MakeSecret();  // unguessable, as 32 hexadecimal digits

// Signs data that a player could change, on the device or on its way, with a secret shared with the services.
class TamperProofing {
  public:
    explicit TamperProofing(std::string secret) : _secret(std::move(secret)) {}

    // Returns 16 upper-case hexadecimal digits. The owner is the user that the payload belongs to.
    std::string CalculateSignature(std::string_view payload, std::string_view ownerUserId) const;

    // Returns the signature followed by the payload, which is JSON for a record.
    std::string Sign(std::string_view payload, std::string_view ownerUserId) const;
    template <class T>
        requires(!std::convertible_to<T, std::string_view>)
    std::string Sign(const T& record, std::string_view ownerUserId) const {
        return Sign(ToJson(record), ownerUserId);
    }

    // Splits a signed payload without checking the signature. Returns false if it's too short.
    static bool TryGetParts(std::string_view signedPayload, std::string_view& payload,
                            std::string_view& signature);

    // Returns false if the signature is wrong. Even then the record is filled, if the payload can be parsed.
    template <class T>
    bool TryRecover(std::string_view signedPayload, std::string_view ownerUserId, T& record) const {
        record = T();
        std::string_view payload, signature;
        if (!TryGetParts(signedPayload, payload, signature))
            return false;
        try {
            record = FromJson<T>(payload);
        } catch (const std::exception&) {
            return false;
        }
        return signature == CalculateSignature(payload, ownerUserId);
    }

  private:
    std::string _secret;
};

}  // namespace bingo
