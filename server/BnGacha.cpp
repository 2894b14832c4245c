// The wheel: takes the price of a spin, draws the section where the wheel stops, and pays its prize.
#include "online/records/BnGacha.h"

#include <algorithm>

#include "online/records/BnCommon.h"
#include "server/AllServices.h"
#include "server/ItemKinds.h"

namespace bingo {
namespace {

using Result = BnGachaRewardResponse::RequestResult;

// Accepts any spin price for any character: players who can't pay the price for a lost character are offered
// the one for found characters.
bool IsSpinPrice(const ServerContent& content, std::int64_t itemTxId) {
    return std::ranges::any_of(content.StaticData->bnSetting, [&](const auto& setting) {
        return setting.name.starts_with("GachaWheelTx") && setting.value == std::to_string(itemTxId);
    });
}

// Returns the character's collection items as listed by its rescue, which is also the order of the wheel.
std::vector<std::int64_t> GetCollectionItems(const ServerContent& content, std::int64_t characterId) {
    std::vector<std::int64_t> items;
    for (const ItemTxParamDto& line : content.GetLines(characterId))
        if (IsCollectionItem(line.in_ItemDef_id))
            items.push_back(line.in_ItemDef_id);
    return items;
}

BnGachaRewardResponse Spin(Services& services, const BnGachaRewardRequest& request, const Caller& user) {
    const ServerContent& content = *services.Content;
    if (!IsCharacter(request.CharacterId) || !content.FindItem(request.CharacterId) ||
        !IsSpinPrice(content, request.SpinCostTxId))
        return {.Result = Result::Failure_Unknown};

    const std::vector<std::int64_t> items = GetCollectionItems(content, request.CharacterId);
    const bool isLost = services.Items.Get(user.Id, request.CharacterId).quantity == 0;
    const std::int32_t layout = BnGachaTools::GetWheelLayoutIndex(
        isLost ? CharacterState::Lost : CharacterState::Found, std::int32_t(items.size()));
    const List<BnGachaItemDto> sections =
        BnGachaTools::WheelLayoutCollection(content.StaticData->bnGachaItem)[layout];
    if (request.WheelLayoutIndex != layout || sections.empty())
        return {.Result = Result::Failure_InvalidTargetSection};

    const TxOutput cost = services.Items.Run(user.Id, request.SpinCostTxId);
    if (!Succeeded(cost))
        return {.Result = Result::Failure_CannotAfford};

    const int target = services.Chance.Range(int(sections.size()));
    const BnGachaItemDto& section = sections[target];
    std::int64_t prize = section.itemDefId;
    if (prize == 0 && layout == GachaCollectionWheelOffset::CHARACTER)
        prize = request.CharacterId;
    else if (prize == 0)
        prize = items.at(
            std::ranges::count(sections.begin(), sections.begin() + target, 0, &BnGachaItemDto::itemDefId));

    const TxOutput reward = services.Items.Change(user.Id, {{prize, section.quantity}});
    if (!Succeeded(reward))  // rolls back the price
        throw std::runtime_error("The wheel can't pay its row " + std::to_string(section.id));
    return {Result::Success, cost, reward, target, layout, std::make_shared<BnGachaItemDto>(section)};
}

}  // namespace

void AddBnGacha(Services& services) {
    services.On<BnGachaRewardRequest>(std::bind_front(Spin, std::ref(services)));
}

}  // namespace bingo
