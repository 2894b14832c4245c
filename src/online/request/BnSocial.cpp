#include "online/request/BnSocial.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(BnRewardInviteResponse, Result, TxOutput)
FIELDS(BnRewardInviteRequest)

}  // namespace bingo
