#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "foundation/Convert.h"
#include "foundation/Utf8.h"

namespace bingo {
namespace {

bool IsAbsent(const TypeEntry& type, const void* value) {
    if (type.Kind == Kind::Text)
        return static_cast<const Text*>(value)->IsAbsent();
    return type.Elements && type.Elements->IsAbsent(value);
}

void WriteString(std::string_view text, std::string& out) {
    out += '"';
    for (const char c : text) {
        if (static_cast<unsigned char>(c) < 0x20) {
            char escape[8];
            std::snprintf(escape, sizeof escape, "\\u%04x", c);
            out += escape;
            continue;
        }
        if (c == '"' || c == '\\')
            out += '\\';
        out += c;
    }
    out += '"';
}

// Ends a record or list, each item of which has left a comma behind it.
void Close(char bracket, std::string& out) {
    if (out.back() == ',')
        out.back() = bracket;
    else
        out += bracket;
}

void WriteRecord(const TypeEntry& type, const void* value, std::string& out) {
    out += '{';
    for (const MemberEntry& field : type.Fields) {
        out += field.JsonKey;
        WriteJson(field.ValueType(), field.In(value), out);
        out += ',';
    }
    Close('}', out);
}

void WriteList(const Elements& elements, const void* value, std::string& out) {
    out += '[';
    elements.Visit(value, [&](std::string_view, const void* element) {
        WriteJson(elements.ElementType(), element, out);
        out += ',';
    });
    Close(']', out);
}

void WriteMap(const Elements& elements, const void* value, std::string& out) {
    out += '{';
    elements.Visit(value, [&](std::string_view key, const void* element) {
        WriteString(key, out);
        out += ':';
        WriteJson(elements.ElementType(), element, out);
        out += ',';
    });
    Close('}', out);
}

void WriteValue(const Value& value, std::string& out) {
    if (const auto* text = value.As<std::string>())
        WriteString(*text, out);
    else if (const auto* list = value.As<List<Value>>())
        WriteJson(TypeOf<List<Value>>(), list, out);
    else if (const auto* map = value.As<Map<std::string, Value>>())
        WriteJson(TypeOf<Map<std::string, Value>>(), map, out);
    else if (const auto* isTrue = value.As<bool>())
        WriteJson(TypeOf<bool>(), isTrue, out);
    else if (const auto* whole = value.As<std::int64_t>())
        WriteJson(TypeOf<std::int64_t>(), whole, out);
    else if (const auto* number = value.As<double>())
        WriteJson(TypeOf<double>(), number, out);
    else
        out += "null";
}

bool IsBlank(char c) {
    return c == ' ' || c == '\n' || c == '\r' || c == '\t';
}
bool IsWordCharacter(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' ||
           c == '+' || c == '.';
}

// Reads a text once, from front to back. Views of it live until the next string is read.
class Reader {
  public:
    explicit Reader(std::string_view text) : _start(text.data()), _at(_start), _end(_start + text.size()) {}

    void ReadAll(const TypeEntry& type, void* value) {
        ReadValue(type, value);
        Peek();
        if (_at != _end)
            Fail("unexpected text after the value");
    }

  private:
    static constexpr int MaxDepth = 200;

    void ReadValue(const TypeEntry& type, void* value) {
        if (type.Kind == Kind::Computed)
            Skip();
        else if (Peek() == 'n')
            ReadNull(type, value);
        else if (type.Kind == Kind::Nullable)
            ReadValue(type.Elements->ElementType(), type.Elements->Add(value, {}));
        else if (type.Kind == Kind::Record)
            ReadRecord(type, value);
        else if (type.Kind == Kind::List)
            ReadList(*type.Elements, value);
        else if (type.Kind == Kind::Map)
            ReadMap(*type.Elements, value);
        else if (type.Kind == Kind::Value)
            ReadAny(*static_cast<Value*>(value));
        else
            ReadSingle(type, value);
    }

    void ReadAny(Value& value) {
        switch (Peek()) {
            case '{':
                return ReadAs<Map<std::string, Value>>(value);
            case '[':
                return ReadAs<List<Value>>(value);
            case '"':
                return ReadAs<std::string>(value);
            case 't':
            case 'f':
                return ReadAs<bool>(value);
        }
        const std::string_view number = ReadWord();
        std::int64_t whole = 0;
        double real = 0;
        if (FromText(TypeOf<std::int64_t>(), &whole, number))
            value = whole;
        else if (FromText(TypeOf<double>(), &real, number))
            value = real;
        else
            Fail("bad value \"" + std::string(number) + "\"");
    }
    template <class T>
    void ReadAs(Value& value) {
        T content{};
        ReadValue(TypeOf<T>(), &content);
        value = std::move(content);
    }

    void ReadSingle(const TypeEntry& type, void* value) {
        const std::string_view text = ReadText();
        if (!FromText(type, value, text))
            Fail("bad value \"" + std::string(text) + "\"");
    }

    // What can't be absent keeps its default.
    void ReadNull(const TypeEntry& type, void* value) {
        if (ReadWord() != "null")
            Fail("expected null");
        if (type.Kind == Kind::Text)
            static_cast<Text*>(value)->Clear(true);
        else if (type.Kind == Kind::Value)
            *static_cast<Value*>(value) = {};
        else if (type.Elements)
            type.Elements->Clear(value, true);
    }

    // Members mostly come in their order, so the next one is tried before its name is looked for.
    void ReadRecord(const TypeEntry& type, void* value) {
        const MemberEntry* next = type.Fields.data();
        const MemberEntry* const end = next + type.Fields.size();
        ReadItems('{', '}', [&] {
            const MemberEntry* field = next != end && Accept(next->JsonKey) ? next : type.Find(ReadKey());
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
            void* element = elements.Add(value, ReadKey());
            ReadValue(elements.ElementType(), element);
        });
    }

    // A value that no member takes.
    void Skip() {
        const char next = Peek();
        if (next == '{')
            ReadItems('{', '}', [&] {
                ReadKey();
                Skip();
            });
        else if (next == '[')
            ReadItems('[', ']', [&] { Skip(); });
        else
            ReadText();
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

    std::string_view ReadKey() {
        const std::string_view key = ReadText();
        Expect(':');
        return key;
    }

    std::string_view ReadText() { return Peek() == '"' ? ReadString() : ReadWord(); }

    std::string_view ReadWord() {
        const char* const start = _at;
        while (_at != _end && IsWordCharacter(*_at))
            ++_at;
        if (_at == start)
            Fail("expected a value");
        return {start, _at};
    }

    std::string_view ReadString() {
        const char* const start = ++_at;
        while (_at != _end && *_at != '"' && *_at != '\\')
            ++_at;
        std::string_view text(start, _at);
        if (_at != _end && *_at == '\\')
            text = ReadWithEscapes(text);
        Expect('"');
        return text;
    }

    std::string_view ReadWithEscapes(std::string_view start) {
        _unescaped = start;
        while (_at != _end && *_at != '"') {
            if (*_at == '\\')
                ReadEscape();
            else
                _unescaped += *_at++;
        }
        return _unescaped;
    }

    void ReadEscape() {
        if (_end - _at < 2)
            Fail("unfinished text");
        const char c = _at[1];
        _at += 2;
        if (c == 'u')
            return AppendCharacter(ReadCodePoint(), _unescaped);
        const auto control = std::string_view("bfnrt").find(c);
        _unescaped += control == std::string_view::npos ? c : "\b\f\n\r\t"[control];
    }

    // Characters beyond 16 bits come as two escapes.
    unsigned ReadCodePoint() {
        const unsigned code = ReadHex();
        const bool isFirstOfTwo =
            code >= 0xD800 && code < 0xDC00 && _end - _at >= 2 && _at[0] == '\\' && _at[1] == 'u';
        if (!isFirstOfTwo)
            return code;
        _at += 2;
        return 0x10000 + ((code & 0x3FF) << 10) + (ReadHex() & 0x3FF);
    }

    unsigned ReadHex() {
        unsigned code = 0;
        const char* const last = _at + std::min<std::ptrdiff_t>(4, _end - _at);
        if (std::from_chars(_at, last, code, 16).ptr != _at + 4)
            Fail("bad escape");
        _at += 4;
        return code;
    }

    // The next character that is not blank; 0 at the end.
    char Peek() {
        while (_at != _end && IsBlank(*_at))
            ++_at;
        return _at != _end ? *_at : '\0';
    }
    bool Accept(char c) {
        if (Peek() != c)
            return false;
        ++_at;
        return true;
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
    [[noreturn]] void Fail(const std::string& why) const {
        throw std::runtime_error("JSON, position " + std::to_string(_at - _start) + ": " + why);
    }

    const char* const _start;
    const char* _at;
    const char* const _end;
    std::string _unescaped;
    int _depth = 0;
};

}  // namespace

void WriteJson(const TypeEntry& type, const void* value, std::string& out) {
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
            return type.Elements->Visit(value, [&](std::string_view, const void* element) {
                WriteJson(type.Elements->ElementType(), element, out);
            });
        case Kind::String:
        case Kind::Text:
            return WriteString(*static_cast<const std::string*>(value), out);
        case Kind::Value:
            return WriteValue(*static_cast<const Value*>(value), out);
        case Kind::Date:
        case Kind::Enum:
            return WriteString(ToText(type, value), out);
        default:
            out += ToText(type, value);
    }
}

void ReadJson(const TypeEntry& type, void* value, std::string_view text) {
    Reader(text).ReadAll(type, value);
}

}  // namespace bingo
