#include "online/records/Datastore.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(SetKeyValueDto, k, v)
FIELDS(SetKeysResponse)
FIELDS(SetKeysRequest, kvps)
FIELDS(GetKeyValueDto, k, v, lastModifiedOn)
FIELDS(GetKeysResponse, kvps)
FIELDS(GetKeysRequest, keys)
FIELDS(DeleteKeysResponse)
FIELDS(DeleteKeysRequest, keys)
FIELDS(SetKeyValueAdminDto, k, v)
FIELDS(SetKeysAdminResponse)
FIELDS(SetKeysAdminRequest, kvps, user_id)
FIELDS(GetKeyValueAdminDto, k, v, lastModifiedOn)
FIELDS(GetKeysAdminResponse, kvps)
FIELDS(GetKeysAdminRequest, user_id, keys)
FIELDS(DeleteKeysAdminResponse)
FIELDS(DeleteKeysAdminRequest, user_id, keys)
FIELDS(GetKeyListingAdminResponse, keys)
FIELDS(GetKeyListingAdminRequest, user_id)

}  // namespace bingo
