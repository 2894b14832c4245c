#pragma once
#include "app/scene/IService.h"
#include "ui/FeedbackTools.h"

namespace bingo {

// Mails and ratings as a service that can be switched off. The game uses FeedbackTools directly.
class BingoEtcetera : public IService {
  public:
    void Init() override { _isInitialized = true; }
    void Deinit() override { _isInitialized = false; }
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    bool ShowEmail(const std::string& to, const std::string& subject, const std::string& body) const {
        return IsAvailable() && FeedbackTools::ShowEmail(to, subject, body);
    }
    void ShowRate() const {
        if (IsAvailable())
            FeedbackTools::ShowRate();
    }

  private:
    bool _isInitialized = false;
};

}  // namespace bingo
