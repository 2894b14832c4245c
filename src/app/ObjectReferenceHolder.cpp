#include "app/ObjectReferenceHolder.h"

namespace bingo {

FIELDS(ObjectReferenceHolder, holder)

}  // namespace bingo
