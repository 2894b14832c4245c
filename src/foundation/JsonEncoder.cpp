#include <array>
#include <cmath>
#include <utility>

#include "foundation/Convert.h"
#include "foundation/Utf8.h"

namespace bingo {
namespace {

void Write(const TypeEntry& type, const void* value, std::string& out);

// Characters that stand for themselves in a string.
constexpr std::array<bool, 256> IsPlain = [] {
    std::array<bool, 256> isPlain{};
    for (unsigned char c = ' '; c <= '~'; ++c)
        isPlain[c] = c != '"' && c != '\\' && c != '/';
    return isPlain;
}();

void WriteCodeUnit(unsigned unit, std::string& out) {
    constexpr char Digits[] = "0123456789abcdef";
    out += {'\\', 'u', Digits[unit >> 12], Digits[unit >> 8 & 15], Digits[unit >> 4 & 15], Digits[unit & 15]};
}

void WriteEscaped(char32_t character, std::string& out) {
    constexpr std::string_view Characters = "\"\\/\b\f\n\r\t";
    const auto index = character < 128 ? Characters.find(static_cast<char>(character)) : std::string::npos;
    if (index != std::string::npos) {
        out += {'\\', "\"\\/bfnrt"[index]};
    } else if (character < 0x10000) {
        WriteCodeUnit(character, out);
    } else {  // as two, which hold ten bits each
        WriteCodeUnit(0xD7C0 + (character >> 10), out);
        WriteCodeUnit(0xDC00 | (character & 0x3FF), out);
    }
}

void WriteString(std::string_view text, std::string& out) {
    out += '"';
    while (!text.empty()) {
        std::size_t length = 0;
        while (length < text.size() && IsPlain[static_cast<unsigned char>(text[length])])
            ++length;
        out += text.substr(0, length);
        text.remove_prefix(length);
        if (!text.empty())
            WriteEscaped(TakeCharacter(text), out);
    }
    out += '"';
}

// Every item begins with a comma. That of the first gives way to the bracket.
void Enclose(std::string_view brackets, std::size_t start, std::string& out) {
    if (out.size() == start)
        out += ',';
    out[start] = brackets[0];
    out += brackets[1];
}

void WriteRecord(const TypeEntry& type, const void* value, std::string& out) {
    const auto start = out.size();
    for (const MemberEntry& field : type.Fields) {
        out += field.JsonKey;
        Write(field.ValueType(), field.In(value), out);
    }
    Enclose("{}", start, out);
}

void WriteList(const Elements& elements, const void* value, std::string& out) {
    const auto start = out.size();
    const TypeEntry& type = elements.ElementType();
    elements.Visit(value, [&type, &out](const void*, const void* element) {
        out += ',';
        Write(type, element, out);
    });
    Enclose("[]", start, out);
}

// Keys keep their own form: numbers stand without quotes, which the services expect.
void WriteMap(const Elements& elements, const void* value, std::string& out) {
    const auto start = out.size();
    elements.Visit(value, [&elements, &out](const void* key, const void* element) {
        out += ',';
        Write(elements.KeyType(), key, out);
        out += ':';
        Write(elements.ElementType(), element, out);
    });
    Enclose("{}", start, out);
}

template <std::floating_point Number>
void WriteNumber(Number number, std::string& out) {
    if (!std::isfinite(number)) {
        out += "null";  // JSON has no other word for it
        return;
    }
    const auto start = out.size();
    AppendText(TypeOf<Number>(), &number, out);
    if (out.find_first_of(".E", start) == std::string::npos)
        out += ".0";  // so that it reads back as such where no type is known
}

void WriteValue(const Value& value, std::string& out) {
    value.Visit([&out]<class T>(const T& content) {
        if constexpr (std::same_as<T, std::monostate>)
            out += "null";
        else
            Write(TypeOf<T>(), &content, out);
    });
}

bool IsAbsent(const TypeEntry& type, const void* value) {
    if (type.Kind == Kind::Text)
        return static_cast<const Text*>(value)->IsAbsent();
    return type.Elements && type.Elements->IsAbsent(value);
}

void Write(const TypeEntry& type, const void* value, std::string& out) {
    if (IsAbsent(type, value)) {
        out += "null";
        return;
    }
    switch (type.Kind) {
        case Kind::Record:
            return WriteRecord(type, value, out);
        case Kind::List:
            return WriteList(*type.Elements, value, out);
        case Kind::Map:
            return WriteMap(*type.Elements, value, out);
        case Kind::Nullable:
        case Kind::Computed:
            return type.Elements->Visit(value, [&type, &out](const void*, const void* element) {
                Write(type.Elements->ElementType(), element, out);
            });
        case Kind::String:
        case Kind::Text:
            return WriteString(*static_cast<const std::string*>(value), out);
        case Kind::Float:
            return WriteNumber(*static_cast<const float*>(value), out);
        case Kind::Double:
            return WriteNumber(*static_cast<const double*>(value), out);
        case Kind::Value:
            return WriteValue(*static_cast<const Value*>(value), out);
        case Kind::Date:
        case Kind::Enum:
            out += '"';
            AppendText(type, value, out);
            out += '"';
            return;
        default:
            AppendText(type, value, out);
    }
}

}  // namespace

void WriteJson(const TypeEntry& type, const void* value, std::string& out) {
    // Room for a long text, once there, is kept: to ask for it each time takes longer than to fill it.
    thread_local std::string room;
    std::string text = std::exchange(room, {});  // a computed member may write JSON itself
    text.clear();
    Write(type, value, text);
    out += text;
    room = std::move(text);
}

}  // namespace bingo
