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

// Names an entry of a blackboard. Registering it there gives it the id by which the entry is found.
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

// The name of an entry that holds a T, where no key is kept.
template <class T>
struct EntryName {
    constexpr EntryName(const char* name) : Name(name) {}
    const char* Name;
};

// What every list on a blackboard is. It is shared: whoever is given it may change it.
using BlackboardList = std::shared_ptr<std::vector<std::any>>;

// Named values, each of any type or none. The nodes of a behaviour tree talk to each other through one, and
// the whole game through another, the world state. What was stored as one type and is read as another throws,
// even an int read as a long; a null pointer is stored as nothing.
class Blackboard {
  public:
    // By name, as the world state is used: `WorldState->GetEntry(WorldStateKeys::ROOM_ID, 0)`.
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

    // By key, as nodes do it. An entry without a value reads as 0, false or null. Copy what is to
    // outlast the next change of the blackboard.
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

    int RegisterKey(std::string_view name);  // the id of the entry, which is made when it is missing
    void RegisterKey(BlackboardKey& key) { key.Id = RegisterKey(key.Value); }
    void UnregisterKey(int id);  // which is not given out again
    void Clear() { *this = {}; }

    bool ContainsKey(int id) const { return static_cast<std::size_t>(id) < _values.size() && _values[id]; }
    const XDictionary<std::string, int>& Entries() const { return _ids; }  // their names and ids
    std::optional<std::string> GetRegistrationName(int id) const;

    void Cascade(const Blackboard& from);  // takes over all its entries, those without a value too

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
    std::vector<std::optional<std::any>> _values;  // by id; none where a key was unregistered
};

// The blackboards of something that goes in stages, each of which reads what the one before it wrote.
struct StateContext {
    Blackboard Input;
    Blackboard Output;

    void Swap() { Input = std::exchange(Output, {}); }
};

}  // namespace bingo
