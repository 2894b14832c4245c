#include "ui/Flycon.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(PooledEffect, Duration)
FIELDS(FlyconSettings, maxCount, duration, scaleFrom, scaleTo, createInterval, landDelay, returnDelay)

void Fly(SceneObject& parent, SceneObject& child, Vector2 positionFrom, Vector2 positionTo, float seconds,
         float scaleFrom, float scaleTo, std::function<void()> onLanded) {
    child.SetParent(parent);
    child.SetActive(true);
    child.Position = parent.ToLocal(positionFrom);
    child.Scale = {scaleFrom, scaleFrom};
    StartTween<TweenPosition>(child, seconds, parent.ToLocal(positionTo), Easing::EaseInOut).Then =
        std::move(onLanded);
    StartTween<TweenScale>(child, seconds / 2, {scaleTo, scaleTo}).Repeat = Repeat::PingPong;
}

void PooledEffect::OnEnabled() {
    Object().Owner().CallLater({this, &PooledEffect::Return}, Duration);
}

void PooledEffect::OnDisabled() {
    Object().Owner().CancelCalls({this, &PooledEffect::Return});
}

void PooledEffect::Return() {
    BingoService::Pool->ReturnObject(Object());
}

Routine<> BingoFlowFlyconReward::Do() {
    BingoService::Audio->PlaySfx(AudioDefs::REWARD_SUCCESS);
    const Clock& time = BingoService::Application->Time;
    TimedActionQueue landings(128);

    int waveCount = 0;
    for (const Reward& reward : RewardItemList)
        waveCount = std::max(waveCount, std::min(reward.Quantity, Settings.maxCount));
    for (int wave = 0; wave < waveCount; ++wave) {
        for (const Reward& reward : RewardItemList)
            if (wave < reward.Quantity)
                CreateFlycon(reward, wave == 0, landings);
        for (const double next = time.RealTime() + Settings.createInterval; time.RealTime() < next;) {
            co_await NextStep();
            landings.Execute(time.FixedTime());
        }
    }
    while (landings.Count() > 0) {
        co_await NextStep();
        landings.Execute(time.FixedTime());
    }
}

void BingoFlowFlyconReward::CreateFlycon(const Reward& reward, bool playLandVfx, TimedActionQueue& landings) {
    const Ref<SceneObject> flycon =
        PanelParent ? BingoService::Pool->TakeObject("FlyconCollection") : nullptr;
    if (!flycon)
        return;
    flycon->Find<Sprite>()->Image = BingoService::Art->GetSpriteNameByItemDefId(reward.ItemDefId);
    Fly(*PanelParent, *flycon, reward.PositionFrom, reward.PositionTo, Settings.duration, Settings.scaleFrom,
        Settings.scaleTo);

    const auto land = [flycon, bar = CurrencyBar, itemDefId = reward.ItemDefId, playLandVfx] {
        if (playLandVfx && bar)
            bar->PlayCollectVfx(itemDefId);
        if (flycon)
            BingoService::Pool->ReturnObject(*flycon);
    };
    landings.Enqueue(land,
                     BingoService::Application->Time.FixedTime() + Settings.duration + Settings.landDelay);
}

}  // namespace bingo
