#pragma once
#include "foundation/fields/Values.h"

namespace bingo {

// A player as seen by others.
class ISocialUser {
  public:
    virtual ~ISocialUser() = default;
    virtual std::int64_t GetZeltaUserId() const = 0;    // in our services
    virtual const Text& GetFacebookUserId() const = 0;  // on the social network
    virtual const Text& GetFacebookUserName() const = 0;
    virtual std::int64_t GetProgress() const = 0;  // the highest room won; 0 if unknown
};

class SocialUser : public ISocialUser {
  public:
    std::int64_t ZeltaUserId = 0;
    Text FacebookUserId;
    Text FacebookUserName;
    std::int64_t Progress = 0;

    std::int64_t GetZeltaUserId() const override { return ZeltaUserId; }
    const Text& GetFacebookUserId() const override { return FacebookUserId; }
    const Text& GetFacebookUserName() const override { return FacebookUserName; }
    std::int64_t GetProgress() const override { return Progress; }
};

}  // namespace bingo
