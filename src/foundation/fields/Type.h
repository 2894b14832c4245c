#pragma once
#include <functional>
#include <string_view>

#include "foundation/Event.h"
#include "foundation/fields/Values.h"

namespace bingo {

// The kind of a value, which decides how it is read and written.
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
    Value,  // any JSON value
    Enum,
    Record,
    Nullable,
    List,
    Map,
    Computed,   // returned by a function; written but not read
    Reference,  // to a scene object or component
    Operation,  // a function that a template may name
    Event       // to which a template may add an operation
};

struct TypeEntry;
class SceneObject;
using TypeGetter = const TypeEntry& (*)();

// A member of a record or component, with its name in JSON, tables and templates.
struct MemberEntry {
    std::string Name;
    const TypeEntry* Type;
    std::size_t Offset;
    std::string JsonKey = ",\"" + Name + "\":";  // as written in JSON, padded with null bytes to at least 32

    const TypeEntry& ValueType() const { return *Type; }
    void* In(void* record) const { return static_cast<char*>(record) + Offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + Offset; }
};

// How to visit and fill a type that contains other values: an optional, a pointer, a list or a map. A
// computed member has only ElementType, IsAbsent and Visit.
struct Elements {
    // The key is null except in a map. Capture two references at most, or std::function allocates.
    using Visitor = std::function<void(const void* key, const void* element)>;
    TypeGetter ElementType;
    TypeGetter KeyType;  // of a map
    bool (*IsAbsent)(const void* self);
    void (*Visit)(const void* self, const Visitor& visit);
    const void* (*Content)(const void* self);        // of an optional or a pointer; null if absent
    void* (*Add)(void* self, std::string_view key);  // returns the new element, or null for an invalid key
    void (*Clear)(void* self, bool isAbsent);
};

// The description of a C++ type for reading, writing and binding. Some members are only for the kinds named
// beside them.
struct TypeEntry {
    PrimitiveType Kind;
    const char* Name = "";                                       // Record
    std::vector<MemberEntry> Fields = {};                        // Record: its own, then those of its base
    bool (*Parse)(void* self, std::string_view text) = nullptr;  // Record, Text: reads a text form of its own
    std::vector<std::pair<std::string, int>> Names = {};         // Enum
    void (*Reset)(void* self) = nullptr;                         // A single value: to what null stands for
    const bingo::Elements* Elements = nullptr;                   // Nullable, List, Map, Computed
    bool (*Bind)(void* self, SceneObject& target) = nullptr;     // Reference: false if the target doesn't fit
    Handler<> (*ToHandler)(void* object) = nullptr;              // Operation
    Handler<bool> (*ToSwitchHandler)(void* object) = nullptr;    // Operation that takes a bool

    bool IsNumber() const { return Kind >= PrimitiveType::Int8 && Kind <= PrimitiveType::Double; }
    const MemberEntry* Find(std::string_view name) const;  // null if missing
    void SetNull(void* value) const;  // usually makes it absent, 0 or empty; leaves records as they are
};

// Defined by the FIELDS line of T; without that line the program does not link.
template <class T>
const TypeEntry& FieldsOf();

// Provides the TypeEntry of T. Specialised for every type that isn't a record.
template <class T>
struct Describe {
    static const TypeEntry& Get() { return FieldsOf<T>(); }
};
template <class T>
const TypeEntry& TypeOf() {
    return Describe<T>::Get();
}

}  // namespace bingo
