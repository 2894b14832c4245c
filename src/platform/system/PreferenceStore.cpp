#include "platform/system/PreferenceStore.h"

#include <fmt/format.h>

#include <charconv>

namespace bingo {
namespace {

constexpr std::string_view Int = "int ";
constexpr std::string_view Float = "float ";
constexpr std::string_view String = "text ";

std::optional<std::string_view> Find(const TextStore& values, std::string_view key, std::string_view type) {
    const std::string* const value = values.Find(key);
    if (!value || !value->starts_with(type))
        return std::nullopt;
    return std::string_view(*value).substr(type.size());
}

template <class Number>
Number GetNumber(const TextStore& values, std::string_view key, std::string_view type, Number missing) {
    if (const auto text = Find(values, key, type))
        std::from_chars(text->data(), text->data() + text->size(), missing);
    return missing;
}

}  // namespace

std::int32_t PreferenceStore::GetInt(std::string_view key, std::int32_t missing) const {
    return GetNumber(_values, key, Int, missing);
}

float PreferenceStore::GetFloat(std::string_view key, float missing) const {
    return GetNumber(_values, key, Float, missing);
}

Text PreferenceStore::GetText(std::string_view key, Text missing) const {
    const auto text = Find(_values, key, String);
    return text ? Text(*text) : missing;
}

bool PreferenceStore::SetInt(std::string_view key, std::int32_t value) {
    return _values.Set(key, fmt::format("{}{}", Int, value));
}

bool PreferenceStore::SetFloat(std::string_view key, float value) {
    return _values.Set(key, fmt::format("{}{}", Float, value));
}

bool PreferenceStore::SetText(std::string_view key, std::string_view value) {
    return _values.Set(key, fmt::format("{}{}", String, value));
}

}  // namespace bingo
