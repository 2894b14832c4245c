#include "foundation/fields/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>

namespace bingo {

std::string GetFriendlyTypeName(const std::type_info& type) {
    char* const readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string name = readable ? readable : type.name();
    std::free(readable);
    return name;
}

}  // namespace bingo
