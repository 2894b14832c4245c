#pragma once
#include "foundation/fields/Convert.h"

namespace bingo {

std::string MakeSecret();  // that nobody can guess, as 32 hexadecimal digits

// Signs what a player could change on its way or on his device, with a secret that the services share.
class TamperProofing {
  public:
    explicit TamperProofing(std::string secret) : _secret(std::move(secret)) {}

    // 16 capital hexadecimal digits. The owner is the user that the payload is for.
    std::string CalculateSignature(std::string_view payload, std::string_view ownerUserId) const;

    // The signature and then the payload; of a record, its JSON.
    std::string Sign(std::string_view payload, std::string_view ownerUserId) const;
    template <class T>
        requires(!std::convertible_to<T, std::string_view>)
    std::string Sign(const T& record, std::string_view ownerUserId) const {
        return Sign(ToJson(record), ownerUserId);
    }

    // Takes it apart again, without checking it. False when it is too short to be signed.
    static bool TryGetParts(std::string_view signedPayload, std::string_view& payload,
                            std::string_view& signature);

    // False when someone else signed it or it was changed. The record is filled all the same, if it can be
    // read.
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
