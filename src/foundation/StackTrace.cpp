#include "foundation/StackTrace.h"

#include <backtrace.h>
#include <cxxabi.h>
#include <dlfcn.h>
#include <fmt/format.h>

#include <array>
#include <cstdint>
#include <cstdlib>
#include <string_view>

namespace bingo {
namespace {

// The addresses of calls. Names are looked up only if needed: most exceptions are caught and never shown.
struct Calls {
    std::array<std::uintptr_t, 48> Addresses;
    std::size_t Count = 0;
};

thread_local const void* lastThrown = nullptr;
thread_local Calls lastThrownFrom;

void IgnoreError(void*, const char*, int) {}  // the trace is then shorter

backtrace_state* Program() {
    static backtrace_state* const program = backtrace_create_state(nullptr, true, IgnoreError, nullptr);
    return program;
}

// Collects the current calls, without this function and its caller.
[[gnu::noinline, clang::disable_tail_calls]] void TakeCalls(Calls& calls) {
    const auto add = [](void* self, std::uintptr_t address) -> int {
        Calls& calls = *static_cast<Calls*>(self);
        calls.Addresses[calls.Count++] = address;
        return calls.Count == calls.Addresses.size();
    };
    calls.Count = 0;
    backtrace_simple(Program(), 2, add, IgnoreError, &calls);
}

// What is known of the code at an address.
struct Place {
    const char* Function = nullptr;
    const char* File = nullptr;
    int Line = 0;
    std::uintptr_t Offset = 0;  // from the beginning of the function
};

Place FindPlace(std::uintptr_t address) {
    Place place;
    const auto takeLine = [](void* self, std::uintptr_t, const char* file, int line, const char*) {
        *static_cast<Place*>(self) = {.File = file, .Line = line};
        return 0;  // called for each inlined function; the outermost comes last
    };
    const auto takeName = [](void* self, std::uintptr_t at, const char* name, std::uintptr_t begin,
                             std::uintptr_t) {
        static_cast<Place*>(self)->Function = name;
        static_cast<Place*>(self)->Offset = at - begin;
    };
    backtrace_pcinfo(Program(), address, takeLine, IgnoreError, &place);
    backtrace_syminfo(Program(), address, takeName, IgnoreError, &place);
    return place;
}

// Turns "Hopper::Pull(int) const" into "Hopper::Pull", since arguments with templates can fill several lines.
std::string WithoutArguments(std::string name) {
    int depth = 0;
    for (std::size_t i = name.rfind(')') + 1; i-- > 0;) {
        depth += (name[i] == ')') - (name[i] == '(');
        if (depth == 0)
            return name.substr(0, i);
    }
    return name;
}

std::string Demangle(const char* name) {
    char* const readable = abi::__cxa_demangle(name, nullptr, nullptr, nullptr);
    const std::string text = readable ? readable : name;
    std::free(readable);
    return text;
}

std::string ToLines(const Calls& calls) {
    std::string lines;
    for (std::size_t i = 0; i < calls.Count; ++i) {
        const Place place = FindPlace(calls.Addresses[i]);
        if (!place.Function)
            continue;
        lines += "  at " + WithoutArguments(Demangle(place.Function));
        if (const std::string_view file = place.File ? place.File : ""; !file.empty())
            lines += fmt::format(" ({}:{})", file.substr(file.rfind('/') + 1), place.Line);
        else  // otherwise two faults in one function would look alike, and only the first be reported
            lines += fmt::format(" (+{:#x})", place.Offset);
        lines += '\n';
        if (std::string_view(place.Function) == "main")
            break;
    }
    return lines;
}

}  // namespace

std::string StackTrace() {
    Calls calls;
    TakeCalls(calls);
    return ToLines(calls);
}

std::string StackTraceOf(const std::exception& error) {
    return dynamic_cast<const void*>(&error) == lastThrown ? ToLines(lastThrownFrom) : "";
}

}  // namespace bingo

// Replaces the function of the C++ runtime behind every throw, including those in the standard library: once
// an exception is caught, the calls that led to it are gone.
extern "C" void __cxa_throw(void* exception, std::type_info* type, void (*destroy)(void*)) {
    using Throw = void (*)(void*, std::type_info*, void (*)(void*));
    static const auto throwIt = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    bingo::lastThrown = exception;
    bingo::TakeCalls(bingo::lastThrownFrom);
    throwIt(exception, type, destroy);
    std::abort();
}
