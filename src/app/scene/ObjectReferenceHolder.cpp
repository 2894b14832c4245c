#include "app/scene/ObjectReferenceHolder.h"

namespace bingo {

FIELDS(ObjectReferenceHolder, holder)

}  // namespace bingo
