#include "match/PowerPlayMeter.h"

#include <algorithm>
#include <cmath>

#include "app/BingoLocalization.h"
#include "foundation/Guard.h"
#include "match/BingoGame.h"

namespace bingo {

// --- Heat ---

void HeatCollector::Init(int heatMax) {
    _heatMax = static_cast<float>(heatMax);
    _heatCurrent = 0;
}

void HeatCollector::AddHeat(float heat) {
    const float sum = _heatCurrent + heat;
    if (heat > 0) {
        _game.SendRequirement(BnRequirementType::Joy, static_cast<std::int64_t>(heat));
        if (sum >= _heatMax) {
            _game.SendRequirement(BnRequirementType::JoyMeterFull, 1);
            _game.SendRequirement(BnRequirementType::JoyWasted, static_cast<std::int64_t>(sum - _heatMax));
        }
    }
    UpdateCurrentHeat(heat);
}

void HeatCollector::SetCurrentHeat(float heat) {
    _heatCurrent = std::trunc(std::max(0.0F, std::min(heat, _heatMax)));
}

// --- Meter ---

std::string PowerPlayMeterIcon::PowerPlayName(const BingoLocalization& texts) const {
    return IsLocked ? "" : texts.Get("BN_PN_" + std::to_string(PowerPlayId));
}

void PowerPlayMeter::Init(const BnPowerPlayMeterDto& meter, int heatMax) {
    HeatCollector.Init(heatMax);
    CurrencyMeter = meter.CurrencyMeter;
    _state = MeterState::STATE_READY;
    _isEffectReady = false;

    _icons.clear();
    for (const std::int64_t id : meter.PowerPlayIds) {
        const BnPowerPlayDto* const powerPlay = _game.Services.PowerPlays.GetPowerPlayById(id);
        if (!powerPlay)
            continue;
        PowerPlayMeterIcon& icon = _icons.emplace_back();
        if (std::ssize(_icons) > meter.UnlockedSlotCount)
            continue;
        icon.IsLocked = false;
        icon.PowerPlayId = id;
        icon.CharacterId = powerPlay->characterId;
        icon.BehaviourId = powerPlay->behaviourId;
        icon.CooldownSeconds = powerPlay->cooldown * 0.001F;
    }
    // Fills up with locked slots.
    if (_icons.size() < 3)
        _icons.resize(3);
}

void PowerPlayMeter::Tick(double seconds) {
    for (int index = 0; index < std::ssize(_icons); ++index) {
        PowerPlayMeterIcon& icon = _icons[index];
        if (icon.State == PowerPlayState::ACTIVATED)
            TickPowerPlay(index);
        else if (icon.State == PowerPlayState::COOLDOWN) {
            icon.Cooldown.Tick(seconds);
            if (icon.Cooldown.IsPercentageMax())
                icon.State = IsMeterReady() ? PowerPlayState::ENABLED : PowerPlayState::DISABLED;
        }
    }
    if (_state == MeterState::STATE_READY)
        Nudge(seconds);
    CheckMeterReady();
}

void PowerPlayMeter::TickPowerPlay(int index) {
    PowerPlayMeterIcon& icon = _icons[index];
    STATUS status = STATE_FAILED;  // if the tree is missing or throws
    try {
        if (icon.Tree)
            status = icon.Tree->Tick();
    } catch (const std::exception& error) {
        LogException(error);
        UnsetSelectionStates();  // or the cards would go on waiting for a selection
    }
    if (!HasEnded(status))
        return;

    const bool isCancelled = icon.Tree && icon.Tree->Blackboard.GetEntry<bool>("Selection_Cancelled", false);
    icon.State = PowerPlayState::DISABLED;
    icon.Tree = nullptr;
    _state = MeterState::STATE_READY;
    _game.IsDaubing = true;
    if (status == STATE_COMPLETE)
        Complete(index);
    else if (!isCancelled)
        _game.View->RefuseIcon(index);
}

void PowerPlayMeter::Complete(int index) {
    _game.Services.Inventory.AddQuantity(CurrencyMeter, -1);
    HeatCollector.Empty();
    _icons[index].State = PowerPlayState::COOLDOWN;
    _icons[index].Cooldown.Activate(_icons[index].CooldownSeconds);
    _game.View->ShowCompleted();
    _game.Services.Bus.Send(OnPowerPlayCompleted{index});
    _game.SendRequirement(BnRequirementType::PowerPlayUsed, 1);
}

bool PowerPlayMeter::IsMeterReady() const {
    return _state != MeterState::STATE_BUSY && HeatCollector.IsFull() &&
           _game.Services.Inventory.HasQuantity(CurrencyMeter, 1);
}

void PowerPlayMeter::CheckMeterReady() {
    if (!IsMeterReady())
        return;
    _isEffectReady = true;
    for (PowerPlayMeterIcon& icon : _icons)
        if (!icon.IsLocked && icon.State == PowerPlayState::DISABLED)
            icon.State = PowerPlayState::ENABLED;
}

void PowerPlayMeter::DisableAllPowerPlays() {
    _isEffectReady = false;
    for (PowerPlayMeterIcon& icon : _icons)
        if (icon.State == PowerPlayState::ENABLED)
            icon.State = PowerPlayState::DISABLED;
}

void PowerPlayMeter::SetBusy(bool isBusy) {
    _state = isBusy ? MeterState::STATE_BUSY : MeterState::STATE_READY;
    if (isBusy)
        DisableAllPowerPlays();
}

void PowerPlayMeter::SelectIcon(int index) {
    PowerPlayMeterIcon& icon = _icons.at(index);
    if (icon.State == PowerPlayState::ACTIVATED && IsCancellable)
        return CancelIcon(index);
    if (icon.State != PowerPlayState::ENABLED)
        return;

    icon.State = PowerPlayState::ACTIVATED;
    Guard([&] { icon.Tree = _game.Services.Behaviours.GetBehaviour(icon.BehaviourId); });
    if (icon.Tree) {
        icon.Tree->Blackboard.InsertEntry<bool>("ACTIVATED", true);
        icon.Tree->Blackboard.InsertEntry<bool>("Selection_Cancelled", false);
        icon.Tree->Blackboard.InsertEntry<int>("POWER_PLAY_METER_INDEX", 0);
        icon.Tree->Blackboard.InsertEntry<int>("POWER_PLAY_METER_ICON_INDEX", index);
    }
    _game.IsDaubing = false;  // taps now select for the power play
    SetBusy(true);
    _game.View->PlaySfx(AudioDefs::POWERPLAY_METER_TREATS_TAPPED);
    _game.Services.Bus.Send(OnPowerPlayActivated{index, icon.CharacterId});
}

void PowerPlayMeter::CancelIcon(int index) {
    _game.View->CancelIcon(index);
    if (_icons.at(index).Tree)
        _icons[index].Tree->Blackboard.InsertEntry<bool>("Selection_Cancelled", true);
}

void PowerPlayMeter::CancelActivePowerPlays() {
    for (int index = 0; index < std::ssize(_icons); ++index)
        if (_icons[index].State == PowerPlayState::ACTIVATED)
            CancelIcon(index);
    UnsetSelectionStates();  // the match isn't ticked any more, so the trees can't unset them
}

bool PowerPlayMeter::HasActivePowerPlay() const {
    return std::ranges::find(_icons, PowerPlayState::ACTIVATED, &PowerPlayMeterIcon::State) != _icons.end();
}

void PowerPlayMeter::UnsetSelectionStates() {
    for (BingoCard& card : _game.Cards)
        card.UnsetSelectionState();
}

// Draws attention to the enabled icons, one after another.
void PowerPlayMeter::Nudge(double seconds) {
    constexpr double IconTriggerTime = 1.05;
    _nudgeSeconds += seconds;
    if (_nudgeSeconds < IconTriggerTime)
        return;
    _nudgeSeconds = 0;

    const int count = static_cast<int>(_icons.size());
    for (int i = 0; i < count; ++i) {
        const int index = (_nudgeIndex + i) % count;
        if (_icons[index].State != PowerPlayState::ENABLED)
            continue;
        _nudgeIndex = (index + 1) % count;
        return _game.View->NudgeIcon(index);
    }
}

}  // namespace bingo
