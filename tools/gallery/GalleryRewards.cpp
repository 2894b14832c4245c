#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/BingoSceneTools.h"
#include "app/scene/ServiceArt.h"
#include "online/records/BnCommon.h"
#include "ui/Flycon.h"

namespace bingo {

// Makes rewards fly from the gift to the currency bar, which counts up without changing the inventory.
class RewardPage : public Component {
  public:
    void OnCreated() override {
        if (!BingoService::Art)
            BingoSceneTools::SetupSceneItem("Templates/ServiceArt");
        BingoService::Art->UpdateSpriteNameByItemDefId({{"13", "diamond"}, {"18", "treat"}});
        for (const std::string name : {"FlyconCollection", "VFX_currencybar_collect"})
            BingoService::Pool->DoLoadInit({{name, "Builtin/Templates/Parts/" + name, 40}});
    }
    void OnStarted() override {
        CurrencyBar->SetButtonInteraction(false, StoreGroup::Invalid);  // there is no store here
        CurrencyBar->SetIsUsingCached(true);
    }

    void Claim() {
        const Vector2 from = Gift->WorldPosition();
        const BingoFlowFlyconReward flight{
            .PanelParent = CurrencyBar->PanelVfx,
            .CurrencyBar = CurrencyBar,
            .Settings = flyconSettings,
            .RewardItemList = {
                {BnItemDefId::SOFT_CURRENCY, 3, from, CurrencyBar->diamondStoreIcon->WorldPosition()},
                {BnItemDefId::TREATS, 1, from, CurrencyBar->treatsStoreIcon->WorldPosition()}}};
        BingoService::Async->Enqueue([flight] { return Present(flight); });
    }

    Ref<BingoCurrencyBar> CurrencyBar;
    Ref<SceneObject> Gift;
    FlyconSettings flyconSettings{
        .duration = 0.7F, .scaleFrom = 0.6F, .scaleTo = 1.1F, .createInterval = 0.1F};

  private:
    static Routine<> Present(BingoFlowFlyconReward flight) {
        co_await flight.Do();
        for (const BingoFlowFlyconReward::Reward& reward : flight.RewardItemList)
            if (flight.CurrencyBar)
                flight.CurrencyBar->AddQuantity(reward.ItemDefId, reward.Quantity, false);
    }
};
FIELDS(RewardPage, CurrencyBar, Gift, CALL(Claim))

}  // namespace bingo
