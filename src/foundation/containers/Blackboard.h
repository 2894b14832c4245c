#pragma once
#include <any>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/containers/XDictionary.h"

namespace bingo {

// The name of a blackboard entry. Registering the key sets its Id, by which the entry is found.
struct BlackboardKey {
    BlackboardKey() = default;
    BlackboardKey(std::string name) : Value(std::move(name)) {}
    BlackboardKey(const char* name) : Value(name) {}

    std::string Value;
    int Id = -1;
};

// A key whose entry holds a T: `KeyTo<int> m_LoopCount = "LoopCount";`
template <class T>
struct KeyTo : BlackboardKey {
    using BlackboardKey::BlackboardKey;
};

// The name of an entry that holds a T, for access without a key.
template <class T>
struct EntryName {
    constexpr EntryName(const char* name) : Name(name) {}
    const char* Name;
};

// The type of every list on a blackboard. Copies share their items.
using BlackboardList = std::shared_ptr<std::vector<std::any>>;

// Named values of any type. The nodes of a behaviour tree share one blackboard; that of the whole game is the
// world state. Reading a value as another type throws, even an int as a long. Setting null clears the entry.
class Blackboard {
  public:
    // Access by name, as for the world state: `WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0)`.
    template <class T>
    T GetEntry(EntryName<T> name, std::type_identity_t<T> otherwise) const {
        const int* id = _ids.Find(name.Name);
        const T* value = id ? As<T>(*id, name.Name) : nullptr;
        return value ? *value : otherwise;
    }
    template <class T>
    void InsertEntry(EntryName<T> name, std::type_identity_t<T> value) {
        Assign(*_values[RegisterKey(name.Name)], std::move(value));
    }

    // Access by key, as in nodes. An entry without a value reads as T(). The reference is valid until the
    // blackboard changes.
    template <class T>
    const T& Get(const KeyTo<T>& key) const {
        if (const T* value = As<T>(key.Id, key.Value))
            return *value;
        static const T none{};
        return none;
    }
    template <class T>
    void Set(const KeyTo<T>& key, std::type_identity_t<T> value) {
        if (ContainsKey(key.Id))
            Assign(*_values[key.Id], std::move(value));
    }
    const std::any& Get(const BlackboardKey& key) const { return At(key.Id, key.Value); }
    void Set(const BlackboardKey& key, std::any value) {
        if (ContainsKey(key.Id))
            *_values[key.Id] = std::move(value);
    }
    bool ContainsValue(const BlackboardKey& key) const { return Get(key).has_value(); }

    int RegisterKey(std::string_view name);  // returns the id of the entry, and adds it if missing
    void RegisterKey(BlackboardKey& key) { key.Id = RegisterKey(key.Value); }
    void UnregisterKey(int id);  // the id isn't reused before Clear
    void Clear() { *this = {}; }

    bool ContainsKey(int id) const { return static_cast<std::size_t>(id) < _values.size() && _values[id]; }
    const XDictionary<std::string, int>& Entries() const { return _ids; }  // names and ids
    std::optional<std::string> GetRegistrationName(int id) const;

    void Cascade(const Blackboard& from);  // copies all entries of `from`, even those without a value

  private:
    const std::any& At(int id, std::string_view name) const {
        if (!ContainsKey(id))
            ThrowUnregistered(name);
        return *_values[id];
    }
    template <class T>
    const T* As(int id, std::string_view name) const {
        const std::any& value = At(id, name);
        const T* own = std::any_cast<T>(&value);
        if (!own && value.has_value())
            ThrowWrongType(name, value.type(), typeid(T));
        return own;
    }
    template <class T>
    static void Assign(std::any& entry, T value) {
        if constexpr (requires { value == nullptr; })
            if (value == nullptr)
                return entry.reset();
        if (T* own = std::any_cast<T>(&entry))
            *own = std::move(value);  // in place: ticks should not allocate
        else
            entry = std::move(value);
    }
    [[noreturn]] static void ThrowUnregistered(std::string_view name);
    [[noreturn]] static void ThrowWrongType(std::string_view name, const std::type_info& actual,
                                            const std::type_info& expected);

    XDictionary<std::string, int> _ids;
    std::vector<std::optional<std::any>> _values;  // by id; absent if the key was unregistered
};

// The blackboards of work in stages, where each stage reads what the previous one wrote.
struct StateContext {
    Blackboard Input;
    Blackboard Output;

    void Swap() { Input = std::exchange(Output, {}); }
};

}  // namespace bingo
