#include "foundation/containers/Blackboard.h"

#include <stdexcept>

#include "foundation/fields/TypeName.h"

namespace bingo {

int Blackboard::RegisterKey(std::string_view name) {
    if (const int* id = _ids.Find(name))
        return *id;
    _values.emplace_back(std::in_place);
    return _ids.Add(std::string(name), static_cast<int>(_values.size()) - 1);
}

void Blackboard::UnregisterKey(int id) {
    if (const std::optional<std::string> name = GetRegistrationName(id)) {
        _ids.Remove(*name);
        _values[id].reset();
    }
}

std::optional<std::string> Blackboard::GetRegistrationName(int id) const {
    for (const auto& [name, entryId] : _ids)
        if (entryId == id)
            return name;
    return std::nullopt;
}

void Blackboard::Cascade(const Blackboard& from) {
    for (const auto& [name, id] : from._ids)
        *_values[RegisterKey(name)] = *from._values[id];
}

void Blackboard::ThrowUnregistered(std::string_view name) {
    throw std::logic_error("The blackboard key \"" + std::string(name) + "\" is not registered.");
}

void Blackboard::ThrowWrongType(std::string_view name, const std::type_info& actual,
                                const std::type_info& expected) {
    throw std::logic_error("The blackboard entry \"" + std::string(name) + "\" holds a " +
                           GetFriendlyTypeName(actual) + ", not a " + GetFriendlyTypeName(expected) + ".");
}

}  // namespace bingo
