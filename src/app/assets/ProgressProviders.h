#pragma once
#include <memory>
#include <vector>

#include "foundation/Ref.h"

namespace bingo {

struct CallStatus;

// The source of a progress bar, asked in each frame.
class IProgressProvider : public Entity {
  public:
    virtual double Progress() = 0;  // from 0, nothing done, to 1, complete
};

// The mean progress of several downloads. Adding one may lower it.
class CallStatusProgressProvider : public IProgressProvider {
  public:
    std::vector<std::shared_ptr<const CallStatus>> CallStatusList;
    double Progress() override;
};

// A provider that follows another, closing part of the gap each time it is asked.
class SmoothedProgressProvider : public IProgressProvider {
  public:
    explicit SmoothedProgressProvider(IProgressProvider& provider) : _provider(provider) {}
    double StrengthPositive = 0;  // share of the gap closed when rising, from 0 to 1
    double StrengthNegative = 0;  // share of the gap closed when falling
    double Progress() override;

  private:
    IProgressProvider& _provider;
    double _shown = 0;
};

// A provider that lags behind another, but finishes together with it.
class LaggingProgressProvider : public IProgressProvider {
  public:
    explicit LaggingProgressProvider(IProgressProvider& provider) : _provider(provider) {}
    double Strength = 2;  // 1 means no lag
    double Progress() override;

  private:
    IProgressProvider& _provider;
};

// Progress that the owner sets.
class ManualProgressProvider : public IProgressProvider {
  public:
    double ProgressCurrent = 0;
    double Progress() override { return ProgressCurrent; }
};

}  // namespace bingo
