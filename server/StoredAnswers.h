#pragma once
#include "foundation/saving/Files.h"
#include "platform/system/Resources.h"
#include "server/Services.h"

namespace bingo {

// One of answers/, where a service only changes what depends on the player.
template <class Answer>
Answer ReadStoredAnswer(const std::string& name) {
    const std::string file = "answers/" + name + ".json";
    const std::optional<std::string> text = ReadFile(ProgramFolder() + file);
    if (!text)
        throw Refusal(ApplicationCode::HttpNotFound, "There is no " + file);
    return FromJson<Answer>(*text);
}

}  // namespace bingo
