#pragma once
#include <memory>
#include <vector>

#include "foundation/Ref.h"

namespace bingo {

struct CallStatus;

// What a progress bar asks, each time that it is drawn.
class IProgressProvider : public Entity {
  public:
    virtual double Progress() = 0;  // from 0, nothing done, to 1, complete
};

// The mean of many downloads. One that is added later sets it back.
class CallStatusProgressProvider : public IProgressProvider {
  public:
    std::vector<std::shared_ptr<const CallStatus>> CallStatusList;
    double Progress() override;
};

// Closes a part of the gap to another one each time that it is asked.
class SmoothedProgressProvider : public IProgressProvider {
  public:
    explicit SmoothedProgressProvider(IProgressProvider& provider) : _provider(provider) {}
    double StrengthPositive = 0;  // of the gap, from 0 to 1
    double StrengthNegative = 0;  // the same for the way back
    double Progress() override;

  private:
    IProgressProvider& _provider;
    double _shown = 0;
};

// Trails behind another one, the more the further that has to go.
class LaggingProgressProvider : public IProgressProvider {
  public:
    explicit LaggingProgressProvider(IProgressProvider& provider) : _provider(provider) {}
    double Strength = 2;  // 1 is no lag
    double Progress() override;

  private:
    IProgressProvider& _provider;
};

// What its owner says.
class ManualProgressProvider : public IProgressProvider {
  public:
    double ProgressCurrent = 0;
    double Progress() override { return ProgressCurrent; }
};

}  // namespace bingo
