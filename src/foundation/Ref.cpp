#include "foundation/Ref.h"

#include <stdexcept>

#include "foundation/fields/TypeName.h"

namespace bingo {

void ThrowNullReference(const std::type_info& type) {
    throw std::runtime_error("Ref<" + GetFriendlyTypeName(type) + "> is null or its target destroyed");
}

}  // namespace bingo
