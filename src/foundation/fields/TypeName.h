#pragma once
#include <string>
#include <typeinfo>

namespace bingo {

// The name of a C++ type, for messages.
std::string GetFriendlyTypeName(const std::type_info& type);

}  // namespace bingo
