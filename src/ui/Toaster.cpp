#include "ui/Toaster.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"

namespace bingo {

FIELDS(Toaster, Toast, LabelDescription, TimeToAppear, TimeToHold, TimeToDisappear)

static constexpr Vector2 Tiny{0.001f, 0.001f};

void Toaster::CreateToast(const std::string& messageKey, std::function<void()> whenGone) {
    if (whenGone)
        _whenGone = std::move(whenGone);
    LabelDescription->Caption = BingoService::Localization->Get(messageKey);
    Toast->SetActive(true);
    Toast->Scale = Tiny;
    StartTween<TweenScale>(*Toast, TimeToAppear, {1, 1}, Easing::BounceIn).Then = [this] { OnAppeared(); };
}

void Toaster::OnAppeared() {
    StartTween<TweenScale>(*Toast, TimeToDisappear, Tiny, Easing::BounceOut, TimeToHold).Then = [this] {
        OnDisappeared();
    };
}

void Toaster::OnDisappeared() {
    Toast->SetActive(false);
    if (const auto whenGone = std::exchange(_whenGone, {}))
        whenGone();
}

std::function<void()> Toaster::RemoveToastNow() {
    if (const auto tween = Toast->Find<TweenScale>())
        tween->Delay = 0;
    return std::exchange(_whenGone, {});
}

}  // namespace bingo
