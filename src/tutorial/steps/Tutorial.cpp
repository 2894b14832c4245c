#include "tutorial/steps/Tutorial.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "behaviour/BehaviourData.h"
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"

namespace bingo {
namespace {

GameEvent ReadGameEvent(const std::string& name) {
    for (const auto& [known, value] : ParseNames(NamesOf(GameEvent())))
        if (known == name)
            return GameEvent(value);
    throw std::runtime_error(fmt::format("its gameEvent is {:?}, which is not a trigger", name));
}

Value ReadMeta(const std::string& text) {
    try {
        return text.empty() ? Value() : Value(FromJson<Map<std::string, Value>>(text));
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("its meta is {:?}: {}", text, error.what()));
    }
}

}  // namespace

Tutorial::Tutorial(const BnTutorialDto& dto)
    : Dto(dto), GameEvent(ReadGameEvent(dto.gameEvent)), Meta(ReadMeta(dto.meta)) {}

bool Tutorial::Begin() {
    LoadBehaviourTree();
    Mount();
    if (!IsMounted())
        return false;
    IsActive = true;
    IsQueued = false;
    return true;
}

void Tutorial::LoadBehaviourTree() {
    SetBehaviourTree(nullptr);
    if (Dto.behaviourId <= 0)
        return;
    try {
        auto tree = BingoService::BehaviourData->GetBehaviour(Dto.behaviourId);
        if (!tree)
            throw std::runtime_error(fmt::format("its behaviourId {} is unknown", Dto.behaviourId));
        tree->Blackboard.RegisterKey(_keyHandleEventName);
        SetBehaviourTree(std::move(tree));
    } catch (const std::exception& error) {
        LogWarning(fmt::format("Tutorial {} can't begin: {}", Dto.id, error.what()));
    }
}

bool Tutorial::TickBehaviour() {
    try {
        return !IsMounted() || Tick();
    } catch (const std::exception& error) {
        LogWarning(fmt::format("Tutorial {} has failed: {}", Dto.id, error.what()));
        OnComplete(false);
        return true;
    }
}

void Tutorial::PushEventToBlackboard(std::string_view eventName) {
    if (IsMounted() && !eventName.empty())
        GetBehaviourTree()->Set(_keyHandleEventName, std::string(eventName));
}

void Tutorial::Stop(bool reset) {
    if (!IsMounted() || !reset)
        OnComplete(false);
}

void Tutorial::OnComplete(bool hasSucceeded) {
    Unmount();
    IsActive = IsQueued = false;
    Succeeded = hasSucceeded;
}

}  // namespace bingo
