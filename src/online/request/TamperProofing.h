#pragma once
#include "foundation/Convert.h"

namespace bingo {

std::string MakeSecret();  // that nobody can guess, as 32 hexadecimal digits

// Signs what a player could change on its way or on his device, with a secret that the services share.
class TamperProofing {
  public:
    explicit TamperProofing(std::string secret) : _secret(std::move(secret)) {}

    // 16 capital hexadecimal digits. The owner is the user that the payload is for.
    std::string CalculateSignature(std::string_view payload, std::string_view ownerUserId) const;

    // The signature and then the record as JSON.
    template <class T>
    std::string Sign(const T& record, std::string_view ownerUserId) const {
        const std::string payload = ToJson(record);
        return CalculateSignature(payload, ownerUserId) + payload;
    }

    // False when someone else signed it or it was changed. The record is filled all the same, as far as it
    // can be read.
    template <class T>
    bool TryRecover(std::string_view signedPayload, std::string_view ownerUserId, T& record) const {
        record = T();
        if (signedPayload.size() < SignatureLength)
            return false;
        const std::string_view payload = signedPayload.substr(SignatureLength);
        try {
            record = FromJson<T>(payload);
        } catch (const std::exception&) {
            return false;
        }
        return signedPayload.starts_with(CalculateSignature(payload, ownerUserId));
    }

  private:
    static constexpr std::size_t SignatureLength = 16;
    std::string _secret;
};

}  // namespace bingo
