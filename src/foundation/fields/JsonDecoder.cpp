#include <algorithm>
#include <charconv>
#include <cstring>
#include <stdexcept>

#include "foundation/fields/Convert.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

bool IsBlank(char c) {
    return c == ' ' || c == '\n' || c == '\r' || c == '\t';
}
bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
bool IsAscii(char c) {
    return static_cast<signed char>(c) >= 0;
}
bool IsPlain(char c) {
    return c != '"' && c != '\\' && c >= ' ' && IsAscii(c);
}

// A reader of one text. The views that it returns are valid until it reads the next string.
class JsonDecoder {
  public:
    explicit JsonDecoder(std::string_view text)
        : _start(text.data()), _at(_start), _end(_start + text.size()) {}

    void ReadAll(const TypeEntry& type, void* value) {
        Accept("\xEF\xBB\xBF");  // a byte-order mark
        const bool canBeAbsent =
            type.Elements || type.Kind == PrimitiveType::Text || type.Kind == PrimitiveType::Value;
        if (Peek() == 'n' && !canBeAbsent)
            Fail("expected a value");
        ReadValue(type, value);
        Peek();
        if (_at != _end)
            Fail("unexpected text after the value");
    }

  private:
    // A limit, as very deep nesting would overflow the stack.
    static constexpr int MaxDepth = 200;

    void ReadValue(const TypeEntry& type, void* value) {
        if (type.Kind == PrimitiveType::Computed)
            return Skip();
        if (Peek() == 'n') {
            Expect("null");
            return type.SetNull(value);
        }
        switch (type.Kind) {
            case PrimitiveType::Nullable:
                return ReadValue(type.Elements->ElementType(), type.Elements->Add(value, {}));
            case PrimitiveType::Record:
                return type.Parse && Next() == '"' ? ReadSingle(type, value) : ReadRecord(type, value);
            case PrimitiveType::List:
                return ReadList(*type.Elements, value);
            case PrimitiveType::Map:
                return ReadMap(*type.Elements, value);
            case PrimitiveType::Value:
                return ReadAny(*static_cast<Value*>(value));
            case PrimitiveType::Int32:
                return ReadWhole(type, *static_cast<std::int32_t*>(value));
            case PrimitiveType::Int64:
                return ReadWhole(type, *static_cast<std::int64_t*>(value));
            default:
                return ReadSingle(type, value);
        }
    }

    // A fast path for whole numbers, by far the most frequent values.
    template <std::integral Number>
    void ReadWhole(const TypeEntry& type, Number& value) {
        Number number = 0;
        const auto [end, error] = std::from_chars(_at, _end, number);
        const bool isUsual = error == std::errc() && end != _end && (*end == ',' || *end == '}') &&
                             (*_at > '0' || end == _at + 1);
        if (!isUsual)
            return ReadSingle(type, &value);
        value = number;
        _at = end;
    }

    void ReadSingle(const TypeEntry& type, void* value) {
        const char* const start = _at;
        const bool isRead =
            Next() == '"' ? FromText(type, value, ReadString()) : ReadWithoutQuotes(type, value);
        if (!isRead)
            Fail("expected " + DescribeExpected(type) + ", not " + std::string(start, _at), start);
    }

    // Enumerations may also be sent as numbers.
    bool ReadWithoutQuotes(const TypeEntry& type, void* value) {
        const std::string_view word = ReadWord();
        if (type.Kind != PrimitiveType::Enum)
            return (type.IsNumber() || type.Kind == PrimitiveType::Bool) && FromText(type, value, word);
        const std::optional<int> number = FromText<int>(word);
        if (number)
            std::memcpy(value, &*number, sizeof(int));
        return number.has_value();
    }

    void ReadAny(Value& value) {
        switch (Next()) {
            case '{':
                return ReadAs<Map<std::string, Value>>(value);
            case '[':
                return ReadAs<List<Value>>(value);
            case '"':
                value = ReadString();
                return;
            case 't':
            case 'f':
                return ReadAs<bool>(value);
        }
        const char* const start = _at;
        std::int64_t whole = 0;
        if (FromText(TypeOf<std::int64_t>(), &whole, ReadNumber())) {
            value = whole;
        } else {
            _at = start;
            ReadAs<double>(value);
        }
    }
    template <class T>
    void ReadAs(Value& value) {
        T content{};
        ReadValue(TypeOf<T>(), &content);
        value = std::move(content);
    }

    // Members are mostly sent in order, so the next one is tried before searching by name.
    void ReadRecord(const TypeEntry& type, void* value) {
        const MemberEntry* next = type.Fields.data();
        const MemberEntry* const end = next + type.Fields.size();
        ReadItems('{', '}', [&] {
            const bool isNext = next != end && AcceptKey(*next);
            const MemberEntry* const field = isNext ? next : type.Find(ReadKey());
            if (!field)
                return Skip();
            next = field + 1;
            ReadValue(field->ValueType(), field->In(value));
        });
    }

    void ReadList(const Elements& elements, void* value) {
        elements.Clear(value, false);
        ReadItems('[', ']', [&] { ReadValue(elements.ElementType(), elements.Add(value, {})); });
    }

    void ReadMap(const Elements& elements, void* value) {
        elements.Clear(value, false);
        ReadItems('{', '}', [&] {
            const char* const start = _at;
            void* const element = elements.Add(value, ReadKey());
            if (!element)
                Fail("bad key", start);
            ReadValue(elements.ElementType(), element);
        });
    }

    // Skips a value that no member stores.
    void Skip() {
        switch (Peek()) {
            case '{':
                return ReadItems('{', '}', [&] {
                    ReadKey();
                    Skip();
                });
            case '[':
                return ReadItems('[', ']', [&] { Skip(); });
            case '"':
                ReadString();
                return;
            case 'n':
                return Expect("null");
            default:
                ReadWord();
        }
    }

    template <class ReadItem>
    void ReadItems(char open, char close, ReadItem readItem) {
        Expect(open);
        if (++_depth > MaxDepth)
            Fail("too deep");
        if (!Accept(close)) {
            do
                readItem();
            while (Accept(','));
            Expect(close);
        }
        --_depth;
    }

    bool AcceptKey(const MemberEntry& field) {
        return Accept(std::string_view(field.JsonKey).substr(1, field.Name.size() + 3));
    }

    // Reads a key and its colon. Keys that are numbers may lack quotes, as when we write them.
    std::string_view ReadKey() {
        const std::string_view key = Peek() == '"' ? ReadString() : ReadNumber();
        Expect(':');
        return key;
    }

    std::string_view ReadWord() {
        const char* const start = _at;
        if (Next() != 't' && Next() != 'f')
            return ReadNumber();
        Expect(Next() == 't' ? "true" : "false");
        return {start, _at};
    }

    std::string_view ReadNumber() {
        const char* const start = _at;
        AcceptHere('-');
        if (!AcceptHere('0'))
            ReadDigits();
        if (AcceptHere('.'))
            ReadDigits();
        if (AcceptHere('e') || AcceptHere('E')) {
            AcceptHere('+') || AcceptHere('-');
            ReadDigits();
        }
        return {start, _at};
    }
    void ReadDigits() {
        const char* const start = _at;
        _at = std::find_if_not(_at, _end, IsDigit);
        if (_at == start)
            Fail("expected a value");
    }

    std::string_view ReadString() {
        const char* const start = ++_at;
        _at = std::find_if_not(_at, _end, IsPlain);
        if (AcceptHere('"'))
            return {start, _at - 1};

        _unescaped.assign(start, _at);
        while (!AcceptHere('"')) {
            IsAscii(Next()) ? ReadEscape() : ReadUtf8();
            const char* const plain = _at;
            _at = std::find_if_not(_at, _end, IsPlain);
            _unescaped.append(plain, _at);
        }
        return _unescaped;
    }

    // Replaces invalid bytes by U+FFFD, so that every text read from JSON is valid UTF-8.
    void ReadUtf8() {
        std::string_view rest(_at, _end);
        AppendCharacter(TakeCharacter(rest), _unescaped);
        _at = rest.data();
    }

    void ReadEscape() {
        if (!AcceptHere('\\'))
            Fail(_at == _end ? "unfinished text" : "control character in a text");
        if (AcceptHere('u'))
            return AppendCharacter(ReadCharacter(), _unescaped);
        const auto index = _at != _end ? std::string_view("\"\\/bfnrt").find(*_at) : std::string_view::npos;
        if (index == std::string_view::npos)
            Fail("bad escape");
        _unescaped += "\"\\/\b\f\n\r\t"[index];
        ++_at;
    }

    // Characters beyond 16 bits are sent as two code units. Half a pair becomes U+FFFD.
    char32_t ReadCharacter() {
        constexpr char32_t Unknown = 0xFFFD;
        const char32_t unit = ReadCodeUnit();
        if (unit >> 11 != 0x1B)
            return unit;
        const char* const start = _at;
        if (unit < 0xDC00 && AcceptHere('\\') && AcceptHere('u'))
            if (const char32_t second = ReadCodeUnit(); second >> 10 == 0x37)
                return 0x10000 + ((unit & 0x3FF) << 10 | (second & 0x3FF));
        _at = start;
        return Unknown;
    }

    char32_t ReadCodeUnit() {
        std::uint32_t unit = 0;
        const char* const end = _at + std::min<std::ptrdiff_t>(4, _end - _at);
        if (std::from_chars(_at, end, unit, 16).ptr != _at + 4)
            Fail("bad escape");
        _at += 4;
        return unit;
    }

    // Skips blanks and returns the next character, or 0 at the end.
    char Peek() {
        while (_at != _end && IsBlank(*_at))
            ++_at;
        return Next();
    }
    char Next() const { return _at != _end ? *_at : '\0'; }
    bool AcceptHere(char c) {
        if (_at == _end || *_at != c)
            return false;
        ++_at;
        return true;
    }
    bool Accept(char c) {
        Peek();
        return AcceptHere(c);
    }
    bool Accept(std::string_view text) {
        Peek();
        if (!std::string_view(_at, _end).starts_with(text))
            return false;
        _at += text.size();
        return true;
    }
    void Expect(char c) {
        if (!Accept(c))
            Fail(std::string("expected '") + c + "'");
    }
    void Expect(std::string_view word) {
        if (!Accept(word))
            Fail("expected " + std::string(word));
    }
    [[noreturn]] void Fail(const std::string& why) const { Fail(why, _at); }
    [[noreturn]] void Fail(const std::string& why, const char* where) const {
        throw std::runtime_error("JSON, position " + std::to_string(where - _start) + ": " + why);
    }

    const char* const _start;
    const char* _at;
    const char* const _end;
    std::string _unescaped;
    int _depth = 0;
};

}  // namespace

void ReadJson(const TypeEntry& type, void* value, std::string_view text) {
    JsonDecoder(text).ReadAll(type, value);
}

}  // namespace bingo
