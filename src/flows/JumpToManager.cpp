#include "flows/JumpToManager.h"

#include <ranges>

#include "flows/BingoFlowJumpToLocation.h"
#include "foundation/text/StringTools.h"
#include "ui/FlowTools.h"

namespace bingo {

void JumpToManager::Enqueue(std::string_view jumpTo) {
    const std::string link = ToLower(jumpTo);
    std::vector<std::string> parts;
    for (const auto& part : std::views::split(link, '_'))
        parts.emplace_back(part.begin(), part.end());
    if (!parts.empty())
        Enqueue(parts.front(), {parts.begin() + 1, parts.end()});
}

bool JumpToManager::Enqueue(std::string_view jumpTo, std::vector<std::string> payLoads) {
    if (!IsValidJumpToLocation(jumpTo))
        return false;
    _queue.push_back({ToLower(jumpTo), std::move(payLoads)});
    return true;
}

bool JumpToManager::IsValidJumpToLocation(std::string_view location) {
    return BingoFlowJumpToLocation::Knows(ToLower(location));
}

void JumpToManager::HandleLaunchParams(Map<std::string, std::string>& parameters) {
    Map<std::string, std::string> others;
    for (const auto& [key, value] : parameters)
        if (ToLower(key) == "jumpto")
            Enqueue(value);
        else
            others[key] = value;
    parameters = others;
}

Routine<> JumpToManager::HandleJumpTos() {
    while (HasJumpTo()) {
        const BingoFlowJumpToLocation jump{std::move(_queue.front())};
        _queue.pop_front();
        co_await jump.Do();
    }
}

void JumpToManager::CheckJumpTos() {
    BingoFlowTools::StartRoutine([this] { return HandleJumpTos(); });
}

}  // namespace bingo
