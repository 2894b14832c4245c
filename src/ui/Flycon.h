#pragma once
#include "app/time/TimedActionQueue.h"
#include "ui/BingoCurrencyBar.h"

// Flying icons, flycons for short, and the effects with which they land.
namespace bingo {

// Sends an object from one place of the scene to another. It grows on the first half of its way, and shrinks
// on the second.
void Fly(SceneObject& parent, SceneObject& child, Vector2 positionFrom, Vector2 positionTo, float seconds,
         float scaleFrom, float scaleTo, std::function<void()> onLanded = {});

// Gives its object back to the pool when it has been shown for so long.
class PooledEffect : public Component {
  public:
    float Duration = 2;  // seconds

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void Return();
};

// How a screen lets a stream of rewards fly. Times are in seconds.
struct FlyconSettings {
    std::int32_t maxCount = 20;  // of each item; the pool "FlyconCollection" has twice as many
    float duration = 0.6F;
    float scaleFrom = 0.2F, scaleTo = 0.8F;
    float createInterval = 0.04F;
    float landDelay = 0, returnDelay = 0.5F;
};

// Lets rewards fly to the currency bar, an icon for each piece, and ends when the last one has landed.
class BingoFlowFlyconReward {
  public:
    struct Reward {
        std::int64_t ItemDefId = 0;
        std::int32_t Quantity = 0;
        Vector2 PositionFrom, PositionTo;  // in the scene
    };

    Ref<SceneObject> PanelParent;  // in which they fly: the bar's PanelVfx
    Ref<BingoCurrencyBar> CurrencyBar;
    FlyconSettings Settings;
    std::vector<Reward> RewardItemList;

    Routine<> Do();

  private:
    void CreateFlycon(const Reward& reward, bool playLandVfx, TimedActionQueue& landings);
};

}  // namespace bingo
