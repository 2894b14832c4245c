#include "online/records/BnSocial.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnRewardInviteResponse, Result, TxOutput)
FIELDS(BnRewardInviteRequest)

}  // namespace bingo
