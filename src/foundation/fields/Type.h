#pragma once
#include <functional>
#include <string_view>

#include "foundation/Event.h"
#include "foundation/fields/Values.h"

namespace bingo {

// The kind of a value, and so how it is read and written.
enum class PrimitiveType {
    Bool,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    UInt64,
    Float,
    Double,
    Char,  // of 16 bits
    String,
    Text,
    Date,
    Value,  // any of these
    Enum,
    Record,
    Nullable,
    List,
    Map,
    Computed,   // by a function: written, and skipped on reading
    Reference,  // to a scene object or component
    Operation,  // a function that a template may name
    Event       // to which a template may add an operation
};

struct TypeEntry;
class SceneObject;
using TypeGetter = const TypeEntry& (*)();

// A member of a record or component, under the name that travels.
struct MemberEntry {
    std::string Name;
    const TypeEntry* Type;
    std::size_t Offset;
    std::string JsonKey = ",\"" + Name + "\":";  // as in the text, then zeros to 32

    const TypeEntry& ValueType() const { return *Type; }
    void* In(void* record) const { return static_cast<char*>(record) + Offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + Offset; }
};

// How to walk and fill what holds other values: an optional, a pointer, a list or a map.
struct Elements {
    // Of a map's entry it gets the key too. Two references are what a lambda can capture without allocating.
    using Visitor = std::function<void(const void* key, const void* element)>;
    TypeGetter ElementType;
    TypeGetter KeyType;  // of a map
    bool (*IsAbsent)(const void* self);
    void (*Visit)(const void* self, const Visitor& visit);
    const void* (*Content)(const void* self);        // of an optional or a pointer; none when it is absent
    void* (*Add)(void* self, std::string_view key);  // the new element; none when that can't be a key
    void (*Clear)(void* self, bool isAbsent);
};

// What reading, writing and binding need to know of a C++ type. There is one for each.
struct TypeEntry {
    PrimitiveType Kind;
    const char* Name = "";                                       // Record
    std::vector<MemberEntry> Fields = {};                        // Record: its own, then those of its base
    bool (*Parse)(void* self, std::string_view text) = nullptr;  // Record, Text: its own form
    std::vector<std::pair<std::string, int>> Names = {};         // Enum
    void (*Reset)(void* self) = nullptr;                         // A single value: to 0, "" or null
    const bingo::Elements* Elements = nullptr;                   // Nullable, List, Map, Computed
    bool (*Bind)(void* self, SceneObject& target) = nullptr;     // Reference: false when it does not fit
    Handler<> (*ToHandler)(void* object) = nullptr;              // Operation
    Handler<bool> (*ToSwitchHandler)(void* object) = nullptr;    // Operation that takes a bool

    bool IsNumber() const { return Kind >= PrimitiveType::Int8 && Kind <= PrimitiveType::Double; }
    const MemberEntry* Find(std::string_view name) const;  // null when there is none
    void SetNull(void* value) const;  // absent, or else 0. A record can be neither, and stays as it is
};

// Defined by the FIELDS line of T; without that line the program does not link.
template <class T>
const TypeEntry& FieldsOf();

// Gives the TypeEntry of T. Specialised for everything that is not a record.
template <class T>
struct Describe {
    static const TypeEntry& Get() { return FieldsOf<T>(); }
};
template <class T>
const TypeEntry& TypeOf() {
    return Describe<T>::Get();
}

}  // namespace bingo
