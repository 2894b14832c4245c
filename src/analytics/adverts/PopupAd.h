#pragma once
#include "analytics/adverts/IAdProvider.h"
#include "ui/PopupSystem.h"
#include "ui/UIScreen.h"

namespace bingo {

// Keeps the game dark, silent and out of reach while an advert plays. However that ends, all three are
// undone, and the callback gets one result.
class PopupAd : public Popup {
  public:
    Ref<PopupScreen> Screen;

    void Init(IAdProvider& service, IAdProvider::OnResult callback);
    bool IsBusy() const { return _service; }  // from Init until the result
    void OnBack() override {}

  protected:
    void OnPush() override;
    void OnPop() override { _block.reset(); }

  private:
    static Routine<> PlayAd(Ref<PopupAd> popup);
    void Finish(const WatchAdResult& result);

    IAdProvider* _service = nullptr;
    IAdProvider::OnResult _callback;
    std::optional<InteractionBlock> _block;
};

}  // namespace bingo
