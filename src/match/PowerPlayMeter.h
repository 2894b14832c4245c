#pragma once
#include <memory>
#include <vector>

#include "app/Timers.h"
#include "behaviour/BehaviourTree.h"

namespace bingo {

class BingoGame;
struct BnPowerPlayMeterDto;

// Heat, in whole points. Daubs add to it.
class HeatCollector {
  public:
    explicit HeatCollector(BingoGame& game) : _game(game) {}
    void Init(int heatMax);

    float HeatMax() const { return _heatMax; }
    float HeatCurrent() const { return _heatCurrent; }
    float GetPercentage() const { return _heatMax > 0 ? _heatCurrent / _heatMax : 1; }  // from 0 to 1
    bool IsFull() const { return _heatMax <= _heatCurrent; }

    void AddHeat(float heat);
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
    bool IsLocked = true;  // then all else stays as it is
    std::int64_t PowerPlayId = 0;
    std::int64_t CharacterId = 0;
    std::int64_t BehaviourId = 0;
    float CooldownSeconds = 0;

    PowerPlayState State = PowerPlayState::DISABLED;
    CooldownCounter Cooldown;
    std::unique_ptr<BehaviourTree> Tree;
};

// Lets the player fire a power play when it is full of heat and he has a unit of its currency.
class PowerPlayMeter {
  public:
    enum class MeterState { STATE_DISABLED, STATE_READY, STATE_BUSY };

    explicit PowerPlayMeter(BingoGame& game) : HeatCollector(game), _game(game) {}
    void Init(const BnPowerPlayMeterDto& meter, int heatMax);
    void Deinit() { _state = MeterState::STATE_DISABLED; }
    void Tick(double seconds);

    const std::vector<PowerPlayMeterIcon>& Icons() const { return _icons; }
    void SelectIcon(int index);  // as a tap does: nothing unless it is enabled
    void CancelIcon(int index);  // asks its tree to end
    void CancelActivePowerPlays();

    bool IsMeterReady() const;
    void SetBusy(bool isBusy);  // no power plays meanwhile

    bingo::HeatCollector HeatCollector;
    std::int64_t CurrencyMeter = 0;  // the item that it is paid with

  private:
    void TickPowerPlay(int index);
    void Complete(int index);
    void EnableAllPowerPlays();
    void DisableAllPowerPlays();
    void Nudge(double seconds);

    BingoGame& _game;
    MeterState _state = MeterState::STATE_DISABLED;
    std::vector<PowerPlayMeterIcon> _icons;
    double _nudgeSeconds = 0;
    int _nudgeIndex = 0;
};

}  // namespace bingo
