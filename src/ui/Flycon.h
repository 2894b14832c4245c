#pragma once
#include "app/time/TimedActionQueue.h"
#include "ui/BingoCurrencyBar.h"

// Flying icons, flycons for short, and the effects of their landing.
namespace bingo {

// Moves an object between two points of the scene, scaling it to scaleTo halfway and then back.
void Fly(SceneObject& parent, SceneObject& child, Vector2 positionFrom, Vector2 positionTo, float seconds,
         float scaleFrom, float scaleTo, std::function<void()> onLanded = {});

// Returns its object to the pool after Duration.
class PooledEffect : public Component {
  public:
    float Duration = 2;  // seconds

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void Return();
};

// How the rewards of a screen fly. Times are in seconds; returnDelay is unused.
struct FlyconSettings {
    std::int32_t maxCount = 20;  // per item; the pool "FlyconCollection" has enough for two items
    float duration = 0.6F;
    float scaleFrom = 0.2F, scaleTo = 0.8F;
    float createInterval = 0.04F;
    float landDelay = 0, returnDelay = 0.5F;
};

// Flies rewards to where they are counted, such as the currency bar, with an icon for each unit up to
// maxCount. Ends when the last icon has landed.
class BingoFlowFlyconReward {
  public:
    struct Reward {
        std::int64_t ItemDefId = 0;
        std::int32_t Quantity = 0;
        Vector2 PositionFrom, PositionTo;  // in scene coordinates
    };

    Ref<SceneObject> PanelParent;  // parent of the flying icons: the bar's PanelVfx
    Ref<BingoCurrencyBar> CurrencyBar;
    FlyconSettings Settings;
    std::vector<Reward> RewardItemList;

    Routine<> Do();

  private:
    void CreateFlycon(const Reward& reward, bool playLandVfx, TimedActionQueue& landings);
};

}  // namespace bingo
