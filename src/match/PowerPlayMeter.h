#pragma once
#include <memory>
#include <vector>

#include "app/Timers.h"
#include "behaviour/BehaviourOperator.h"
#include "online/request/BnMatch.h"
#include "online/request/BnStaticRows.h"

namespace bingo {

class BingoGame;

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

// Runs the tree of a power play, a fresh one each time.
class PowerPlayComponent : public BehaviourOperator {
  public:
    explicit PowerPlayComponent(BingoGame& game) : _game(game) {}

    void Activate(std::int64_t behaviourId, int meterIndex, int iconIndex);
    void Cancel();  // tells the tree, which ends in its own time
    bool Tick();    // true when it has ended; without a tree at once

    bool IsActive() const { return _isActive; }
    bool HasSucceeded() const { return _hasSucceeded; }

  private:
    void OnComplete(bool hasSucceeded) override;

    BingoGame& _game;
    bool _isActive = false;
    bool _hasSucceeded = false;
};

// A slot of the meter, with the power play of one character.
class PowerPlayMeterIcon {
  public:
    enum class State { DISABLED, ENABLED, ACTIVATED, COOLDOWN };

    PowerPlayMeterIcon(BingoGame& game, int index, const BnPowerPlayDto* powerPlay);  // null: it is locked

    State GetState() const { return _state; }
    float GetCooldownPercentage() const { return _cooldown.Percentage; }  // from 0 to 1

    void SelectIcon();  // as a tap does
    void Cancel();

    const int Index;
    const bool IsLocked;
    const std::int64_t PowerPlayId = 0;
    const std::int64_t BehaviourId = 0;
    const std::int64_t CharacterId = 0;

  private:
    friend class PowerPlayMeter;

    BingoGame& _game;
    const float _cooldownSeconds = 0;
    State _state = State::DISABLED;
    CooldownCounter _cooldown;
    PowerPlayComponent _powerPlay;
};

// Lets the player fire a power play when it is full of heat and he has a unit of its currency.
class PowerPlayMeter {
  public:
    enum class MeterState { STATE_DISABLED, STATE_READY, STATE_BUSY };

    explicit PowerPlayMeter(BingoGame& game) : HeatCollector(game), _game(game) {}
    void Init(const BnPowerPlayMeterDto& meter, int heatMax);
    void Deinit() { _state = MeterState::STATE_DISABLED; }
    void Tick(double seconds);

    bool IsMeterReady() const;
    void SetBusy(bool isBusy);
    void CancelActivePowerPlays();
    void OnPowerPlaySelected(int index);

    bingo::HeatCollector HeatCollector;
    std::vector<std::unique_ptr<PowerPlayMeterIcon>> Icons;  // by slot
    std::int64_t CurrencyMeter = 0;                          // the item that it is paid with

  private:
    void TickIcon(PowerPlayMeterIcon& icon, double seconds);
    void OnPowerPlayCompleted(PowerPlayMeterIcon& icon);
    void EnableAllPowerPlays();
    void DisableAllPowerPlays();
    void Nudge(double seconds);

    BingoGame& _game;
    MeterState _state = MeterState::STATE_DISABLED;
    double _nudgeSeconds = 0;
    std::size_t _nudgeIndex = 0;
};

}  // namespace bingo
