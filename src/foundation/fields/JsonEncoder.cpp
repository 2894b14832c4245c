#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>
#include <utility>

#include "foundation/fields/Convert.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

constexpr bool IsPlain(char c) {
    return (c >= ' ') & (c <= '~') & (c != '"') & (c != '\\') & (c != '/');
}

template <std::size_t Count>
bool ArePlain(const char* text) {
    bool arePlain = true;
    for (std::size_t i = 0; i < Count; ++i)
        arePlain &= IsPlain(text[i]);
    return arePlain;
}

// The letter that stands for a character after a backslash: 'u' if its number follows, 0 if it isn't escaped.
constexpr std::array<char, 256> Escapes = [] {
    std::array<char, 256> escapes{};
    for (int c = 0; c < 256; ++c)
        escapes[c] = IsPlain(static_cast<char>(c)) ? '\0' : 'u';
    for (const char* pair : {"\"\"", "\\\\", "//", "\bb", "\ff", "\nn", "\rr", "\tt"})
        escapes[pair[0]] = pair[1];
    return escapes;
}();

// These functions write to `at`, which must have enough space, and return the end.

char* WriteCodeUnit(unsigned unit, char* at) {
    *at++ = '\\';
    *at++ = 'u';
    for (int shift = 12; shift >= 0; shift -= 4)
        *at++ = "0123456789abcdef"[unit >> shift & 15];
    return at;
}

// Writes characters beyond 16 bits as two code units.
char* WriteNumber(char32_t character, char* at) {
    if (character < 0x10000)
        return WriteCodeUnit(character, at);
    return WriteCodeUnit(0xDC00 | (character & 0x3FF), WriteCodeUnit(0xD7C0 + (character >> 10), at));
}

char* WriteString(std::string_view text, char* at) {
    *at++ = '"';
    // Most texts are plain throughout, which can be checked for several characters at once.
    constexpr std::size_t Many = 8;
    for (; text.size() >= Many && ArePlain<Many>(text.data()); text.remove_prefix(Many))
        at = std::copy_n(text.data(), Many, at);

    while (!text.empty()) {
        const char escape = Escapes[static_cast<unsigned char>(text[0])];
        if (escape == 'u') {
            at = WriteNumber(TakeCharacter(text), at);
            continue;
        }
        if (escape)
            *at++ = '\\';
        *at++ = escape ? escape : text[0];
        text.remove_prefix(1);
    }
    *at++ = '"';
    return at;
}

// A writer into a buffer that grows as needed and is reused for the next text.
class JsonEncoder {
  public:
    explicit JsonEncoder(std::string& buffer)
        : _buffer(buffer), _at(buffer.data()), _end(_at + buffer.size()) {}

    std::string_view Encode(const TypeEntry& type, const void* value) {
        Write(type, value);
        return {_buffer.data(), _at};
    }

  private:
    void Write(const TypeEntry& type, const void* value) {
        switch (type.Kind) {
            case PrimitiveType::Nullable:
                if (const void* content = type.Elements->Content(value))
                    return Write(type.Elements->ElementType(), content);
                return Append("null");
            case PrimitiveType::Computed:
                return type.Elements->Visit(value, [this, &type](const void*, const void* element) {
                    Write(type.Elements->ElementType(), element);
                });
            case PrimitiveType::Record:
                return WriteRecord(type, value);
            case PrimitiveType::List:
            case PrimitiveType::Map:
                return WriteItems(type, value);
            case PrimitiveType::Text:
                if (static_cast<const Text*>(value)->IsAbsent())
                    return Append("null");
                [[fallthrough]];
            case PrimitiveType::String:
                return WriteString(*static_cast<const std::string*>(value));
            case PrimitiveType::Char:
                return WriteString(ToText(type, value));
            case PrimitiveType::Int32:
                return WriteWhole(*static_cast<const std::int32_t*>(value));
            case PrimitiveType::Int64:
                return WriteWhole(*static_cast<const std::int64_t*>(value));
            case PrimitiveType::Float:
                return WriteReal(*static_cast<const float*>(value));
            case PrimitiveType::Double:
                return WriteReal(*static_cast<const double*>(value));
            case PrimitiveType::Date:
                Reserve(DateLength + 2);
                *_at++ = '"';
                _at = WriteDate(*static_cast<const Date*>(value), _at);
                *_at++ = '"';
                return;
            case PrimitiveType::Enum:
                Append("\"");
                Append(EnumToString(type, value));
                return Append("\"");
            case PrimitiveType::Value:
                return WriteValue(*static_cast<const Value*>(value));
            default:
                Append(ToText(type, value));
        }
    }

    void WriteRecord(const TypeEntry& type, const void* value) {
        const std::size_t start = _at - _buffer.data();
        for (const MemberEntry& field : type.Fields) {
            WriteKey(field);
            Write(field.ValueType(), field.In(value));
        }
        Enclose(start, "{}");
    }

    // Copies the zeros of short keys, too: a fixed length is faster than the exact one.
    void WriteKey(const MemberEntry& field) {
        constexpr std::size_t Usual = 32;
        const std::string& key = field.JsonKey;
        Reserve(key.size());
        if (key.size() == Usual)
            std::memcpy(_at, key.data(), Usual);
        else
            std::memcpy(_at, key.data(), key.size());
        _at += field.Name.size() + std::string_view(",\"\":").size();
    }

    // Keys that are numbers have no quotes, as the services expect.
    void WriteItems(const TypeEntry& type, const void* value) {
        const Elements& elements = *type.Elements;
        if (elements.IsAbsent(value))
            return Append("null");
        const std::size_t start = _at - _buffer.data();
        elements.Visit(value, [this, &elements](const void* key, const void* element) {
            Append(",");
            if (key) {
                Write(elements.KeyType(), key);
                Append(":");
            }
            Write(elements.ElementType(), element);
        });
        Enclose(start, type.Kind == PrimitiveType::Map ? "{}" : "[]");
    }

    // Every item begins with a comma. The opening bracket replaces the first one.
    void Enclose(std::size_t start, const char* brackets) {
        Reserve(2);
        if (_at == _buffer.data() + start)
            ++_at;
        _buffer[start] = brackets[0];
        *_at++ = brackets[1];
    }

    void WriteWhole(std::integral auto number) {
        Reserve(20);
        _at = std::to_chars(_at, _end, number).ptr;
    }

    void WriteReal(std::floating_point auto number) {
        if (!std::isfinite(number))
            return Append("null");  // JSON has neither infinity nor NaN
        const std::string text = ToText(number);
        Append(text);
        if (text.find_first_of(".E") == std::string::npos)
            Append(".0");  // so that a Value reads it back as a double
    }

    void WriteString(std::string_view text) {
        constexpr std::size_t MaxEscapeLength = 6;  // per byte
        Reserve(MaxEscapeLength * text.size() + 2);
        _at = bingo::WriteString(text, _at);
    }

    void WriteValue(const Value& value) {
        value.Visit([this]<class T>(const T& content) {
            if constexpr (std::same_as<T, std::monostate>)
                Append("null");
            else
                Write(TypeOf<T>(), &content);
        });
    }

    void Append(std::string_view text) {
        Reserve(text.size());
        std::memcpy(_at, text.data(), text.size());
        _at += text.size();
    }

    void Reserve(std::size_t count) {
        if (static_cast<std::size_t>(_end - _at) >= count)
            return;
        const std::size_t size = _at - _buffer.data();
        _buffer.resize(2 * (size + count));
        _at = _buffer.data() + size;
        _end = _buffer.data() + _buffer.size();
    }

    std::string& _buffer;
    char* _at;
    char* _end;
};

}  // namespace

void WriteJson(const TypeEntry& type, const void* value, std::string& out) {
    thread_local std::string kept;
    std::string buffer = std::exchange(kept, {});  // a computed member may write JSON itself
    out += JsonEncoder(buffer).Encode(type, value);
    kept = std::move(buffer);
}

}  // namespace bingo
