#include "foundation/Blackboard.h"

#include <stdexcept>

#include "foundation/TypeName.h"

namespace bingo {

int Blackboard::RegisterKey(const std::string& name) {
    if (const int* id = _ids.Find(name))
        return *id;
    _values.emplace_back();
    return _ids.Add(name, static_cast<int>(_values.size()) - 1);
}

void Blackboard::Cascade(const Blackboard& from) {
    for (const auto& [name, id] : from._ids)
        _values[RegisterKey(name)] = from._values[id];
}

void Blackboard::ThrowUnregistered(std::string_view name) {
    throw std::logic_error("The blackboard key \"" + std::string(name) + "\" is not registered.");
}

void Blackboard::ThrowWrongType(std::string_view name, const std::type_info& actual,
                                const std::type_info& expected) {
    throw std::logic_error("The blackboard entry \"" + std::string(name) + "\" holds a " + TypeName(actual) +
                           ", not a " + TypeName(expected) + ".");
}

}  // namespace bingo
