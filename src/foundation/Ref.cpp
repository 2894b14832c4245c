#include "foundation/Ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <stdexcept>
#include <string>

namespace bingo {

void ThrowNullReference(const std::type_info& type) {
    char* const readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string name = readable ? readable : type.name();
    std::free(readable);
    throw std::runtime_error("Ref<" + name + "> is null or its target destroyed");
}

}  // namespace bingo
