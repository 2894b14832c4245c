#pragma once
#include "analytics/adverts/IAdProvider.h"
#include "ui/PopupSystem.h"
#include "ui/UIScreen.h"

namespace bingo {

// Darkens, mutes and blocks the game while an advert plays. However the advert ends, undoes this and calls
// back once.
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
