#pragma once
#include "online/request/Route.h"

namespace bingo {

struct ClickResponse {
    Text destination;
    std::int32_t redemptionCount = 0;
    Map<std::string, List<Text>> effectPayloadJsonsByAction;  // "redeemProductKey": RedeemProductKeyResponses
};
struct ClickRequest {
    using Route = Get<"/deeplink/{ukey}", ClickResponse>;
    Text ukey;
};

}  // namespace bingo
