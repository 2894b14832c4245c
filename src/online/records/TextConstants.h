#pragma once

namespace bingo {

// TEXTS(PetSound, Meow, Purr) declares a class of texts that equal their names: PetSound::Purr is "Purr".
#define TEXTS(T, ...)                                \
    struct T {                                       \
        __VA_OPT__(TEXTS_EACH_(TEXTS_, __VA_ARGS__)) \
    }

// Iterates over a list by scanning the result repeatedly, since a macro can't call itself.
#define TEXTS_(Name, ...)               \
    static constexpr auto Name = #Name; \
    __VA_OPT__(TEXTS_AGAIN_ TEXTS_PARENTHESES_(__VA_ARGS__))
#define TEXTS_AGAIN_() TEXTS_
#define TEXTS_PARENTHESES_ ()
#define TEXTS_EACH_(Macro, ...) TEXTS_SCAN4_(Macro(__VA_ARGS__))
#define TEXTS_SCAN4_(...) TEXTS_SCAN3_(TEXTS_SCAN3_(TEXTS_SCAN3_(TEXTS_SCAN3_(__VA_ARGS__))))
#define TEXTS_SCAN3_(...) TEXTS_SCAN2_(TEXTS_SCAN2_(TEXTS_SCAN2_(TEXTS_SCAN2_(__VA_ARGS__))))
#define TEXTS_SCAN2_(...) TEXTS_SCAN1_(TEXTS_SCAN1_(TEXTS_SCAN1_(TEXTS_SCAN1_(__VA_ARGS__))))
#define TEXTS_SCAN1_(...) __VA_ARGS__

}  // namespace bingo
