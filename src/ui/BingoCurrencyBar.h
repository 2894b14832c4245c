#pragma once
#include "app/Events.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// The player's diamonds and treats. They count to their new number when the inventory changes.
class BingoCurrencyBar : public Component {
  public:
    Ref<Label> DiamondsLabel, TreatsLabel;

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void HandleOnInventoryUpdated(const OnInventoryUpdated&);
    void Refresh(float seconds);
};

}  // namespace bingo
