#include "platform/system/PreferenceStore.h"

#include <fmt/format.h>

#include <charconv>

namespace bingo {
namespace {

constexpr std::string_view IntPrefix = "int ";
constexpr std::string_view FloatPrefix = "float ";
constexpr std::string_view TextPrefix = "text ";

std::optional<std::string_view> Find(const TextStore& values, std::string_view key, std::string_view type) {
    const std::string* const value = values.Find(key);
    if (!value || !value->starts_with(type))
        return std::nullopt;
    return std::string_view(*value).substr(type.size());
}

template <class Number>
Number GetNumber(const TextStore& values, std::string_view key, std::string_view type, Number fallback) {
    Number value = fallback;
    if (const auto text = Find(values, key, type))
        std::from_chars(text->data(), text->data() + text->size(), value);
    return value;
}

}  // namespace

std::int32_t PreferenceStore::GetInt(std::string_view key, std::int32_t fallback) const {
    return GetNumber(_values, key, IntPrefix, fallback);
}

float PreferenceStore::GetFloat(std::string_view key, float fallback) const {
    return GetNumber(_values, key, FloatPrefix, fallback);
}

Text PreferenceStore::GetText(std::string_view key, Text fallback) const {
    const auto text = Find(_values, key, TextPrefix);
    return text ? Text(*text) : fallback;
}

bool PreferenceStore::SetInt(std::string_view key, std::int32_t value) {
    return _values.Set(key, fmt::format("{}{}", IntPrefix, value));
}

bool PreferenceStore::SetFloat(std::string_view key, float value) {
    return _values.Set(key, fmt::format("{}{}", FloatPrefix, value));
}

bool PreferenceStore::SetText(std::string_view key, std::string_view value) {
    return _values.Set(key, fmt::format("{}{}", TextPrefix, value));
}

}  // namespace bingo
