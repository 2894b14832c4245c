#include "platform/sdk/NeighbourRecords.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(neighbours::Name, id, name)
FIELDS(neighbours::Login, id, token, expiry)
FIELDS(neighbours::Message, to, filters, excludeIds, maxRecipients, title, text, link, picture, data)

}  // namespace bingo
