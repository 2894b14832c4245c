#pragma once
#include <memory>
#include <vector>

#include "app/time/Timers.h"
#include "behaviour/BehaviourTree.h"

namespace bingo {

class BingoGame;
class BingoLocalization;
struct BnPowerPlayMeterDto;

// The heat of the power-play meter, in whole points. Daubs add to it.
class HeatCollector {
  public:
    explicit HeatCollector(BingoGame& game) : _game(game) {}
    void Init(int heatMax);

    float HeatMax() const { return _heatMax; }
    float HeatCurrent() const { return _heatCurrent; }
    float GetPercentage() const { return _heatMax > 0 ? _heatCurrent / _heatMax : 1; }  // from 0 to 1
    bool IsFull() const { return _heatMax <= _heatCurrent; }

    void AddHeat(float heat);  // counts for challenges, unlike SetCurrentHeat and UpdateCurrentHeat
    void SetCurrentHeat(float heat);
    void UpdateCurrentHeat(float delta) { SetCurrentHeat(_heatCurrent + delta); }
    void Fill() { AddHeat(_heatMax - _heatCurrent); }
    void Empty() { AddHeat(-_heatCurrent); }

  private:
    BingoGame& _game;
    float _heatMax = 0;
    float _heatCurrent = 0;
};

enum class PowerPlayState {
    DISABLED,
    ENABLED,    // a tap fires it
    ACTIVATED,  // its tree runs
    COOLDOWN
};

// A slot of the meter, with the power play of one character.
struct PowerPlayMeterIcon {
    bool IsLocked = true;  // if true, the members below keep their defaults
    std::int64_t PowerPlayId = 0;
    std::int64_t CharacterId = 0;
    std::int64_t BehaviourId = 0;
    float CooldownSeconds = 0;

    PowerPlayState State = PowerPlayState::DISABLED;
    CooldownCounter Cooldown;
    std::unique_ptr<BehaviourTree> Tree;

    std::string PowerPlayName(const BingoLocalization& texts) const;  // empty if locked
};

// The meter whose icons fire power plays, once it is full of heat and the player has a unit of its currency.
class PowerPlayMeter {
  public:
    enum class MeterState { STATE_DISABLED, STATE_READY, STATE_BUSY };

    explicit PowerPlayMeter(BingoGame& game) : HeatCollector(game), _game(game) {}
    void Init(const BnPowerPlayMeterDto& meter, int heatMax);
    void Deinit() { _state = MeterState::STATE_DISABLED; }
    void Tick(double seconds);

    const std::vector<PowerPlayMeterIcon>& Icons() const { return _icons; }
    void SelectIcon(int index);  // like a tap: fires the icon if it is enabled
    void CancelIcon(int index);  // asks its tree to end
    void CancelActivePowerPlays();
    bool HasActivePowerPlay() const;  // if so, taps on squares select for it

    // Lengthen the cooldown of an icon, or shorten it by a negative value.
    void AddTimeToCooldown(int index, float seconds) { _icons.at(index).Cooldown.AddTime(seconds); }
    void AddPercentageToCooldown(int index, float fraction) {
        _icons.at(index).Cooldown.AddPercentage(fraction);
    }

    bool IsMeterReady() const;
    void CheckMeterReady();                                // enables the icons if the meter is ready
    bool IsEffectReady() const { return _isEffectReady; }  // while true, the meter sparkles
    void SetBusy(bool isBusy);                             // if true, disables the power plays

    bingo::HeatCollector HeatCollector;
    std::int64_t CurrencyMeter = 0;  // the item that power plays are paid with
    bool IsCancellable = false;      // if true, a second tap on an icon cancels its power play

  private:
    void TickPowerPlay(int index);
    void Complete(int index);
    void DisableAllPowerPlays();
    void UnsetSelectionStates();
    void Nudge(double seconds);

    BingoGame& _game;
    MeterState _state = MeterState::STATE_DISABLED;
    std::vector<PowerPlayMeterIcon> _icons;
    bool _isEffectReady = false;
    double _nudgeSeconds = 0;
    int _nudgeIndex = 0;
};

}  // namespace bingo
