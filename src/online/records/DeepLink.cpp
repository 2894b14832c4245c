#include "online/records/DeepLink.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(ClickResponse, destination, redemptionCount, effectPayloadJsonsByAction)
FIELDS(ClickRequest, ukey)

}  // namespace bingo
