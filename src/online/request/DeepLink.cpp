#include "online/request/DeepLink.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(ClickResponse, destination, redemptionCount, effectPayloadJsonsByAction)
FIELDS(ClickRequest, ukey)

}  // namespace bingo
