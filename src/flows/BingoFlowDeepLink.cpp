#include "flows/BingoFlowDeepLink.h"

#include "app/EventBus.h"
#include "app/Events.h"
#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "online/clients/DeepLinkClient.h"
#include "online/clients/ItemTxClient.h"
#include "online/records/ProductKey.h"
#include "player/AwaitResponse.h"
#include "social/account/RedeemPopups.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"

namespace bingo {
namespace {

// Returns the first readable effect of an action. Unreadable ones are logged, later ones ignored.
template <class Effect>
std::optional<Effect> HandleActionResponse(const ClickResponse& click, std::string_view action) {
    if (const List<Text>* const effects = click.effectPayloadJsonsByAction.Find(action))
        for (const Text& json : *effects)
            try {
                return FromJson<Effect>(json);
            } catch (const std::exception& error) {
                LogWarning(std::string("An effect of a link can't be read: ") + error.what());
            }
    return std::nullopt;
}

}  // namespace

Routine<> BingoFlowDeepLink::Do() const {
    const std::string* const key = LaunchParameters.Find("data");
    if (!key)
        co_return;

    BingoOnlineManager& online = *BingoService::Online;
    BingoPopup::WaitingPopup waiting;
    const std::optional<ClickResponse> click =
        co_await AwaitResponse(online.Client.DeepLinkClient->Click(*key));
    waiting.Close();
    if (!click)
        co_return;

    const auto redeemed = HandleActionResponse<RedeemProductKeyResponse>(*click, "redeemProductKey");
    const bool isPaid = redeemed && redeemed->result == RedeemProductKeyResult::Success;
    if (isPaid && redeemed->itemTxOutput)
        online.Client.ItemTxClient->UpdateUserCache(*redeemed->itemTxOutput);
    BingoService::EventBus->Send(OnInventoryUpdated());
    if (isPaid)
        co_await BingoFlowTools::WaitWhilePushed(
            &BingoPopup::ShowRedeemSuccess(redeemed->itemTxOutput.get()));
}

}  // namespace bingo
