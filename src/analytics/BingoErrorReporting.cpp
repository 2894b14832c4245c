#include "analytics/BingoErrorReporting.h"

#include "app/BingoService.h"
#include "app/settings/DeviceInfo.h"
#include "foundation/saving/Files.h"
#include "online/clients/AnalyticsClient.h"
#include "player/BingoOnlineManager.h"
#include "ui/FeedbackTools.h"

namespace bingo {

// Returns true even while the game quits, so that the last pending exception at least reaches the file.
bool BingoErrorReporting::IsReady() const {
    return BingoService::Online->IsInitialized() || BingoService::Application->HasQuit();
}

void BingoErrorReporting::LogException(const std::string& message, const std::string& stackTrace) {
    if (!_stackTraceHashes.insert(std::hash<std::string>()(stackTrace)).second)
        return;
    const Date now = _clock.UtcNow();
    try {
        Send(now, message, stackTrace);
    } catch (const std::exception& error) {
        LogWarning(std::string("An exception was not reported: ") + error.what());
        KeepInFile(now, message, stackTrace);
    }
}

void BingoErrorReporting::Send(Date now, const std::string& message, const std::string& stackTrace) {
    if (BingoService::Application->HasQuit())
        throw std::runtime_error("the game is ending");
    BingoService::Online->Client.AnalyticsClient
        ->LogExceptionReport(now, _deviceId.Get(), _deviceId.GetDevice().Model, message, stackTrace, Context,
                             Meta.IsNull() ? Text() : ToJson(Meta))
        .Execute();
}

void BingoErrorReporting::KeepInFile(Date now, const std::string& message,
                                     const std::string& stackTrace) const {
    constexpr std::int64_t IsUtc = std::int64_t(1) << 62;
    try {
        WriteFile(_deviceId.GetDevice().PersistentDataFolder / FileName,
                  fmt::format("{}\n{}\n{}{}", now.Ticks | IsUtc, message, stackTrace,
                              stackTrace.ends_with('\n') ? "" : "\n"));
    } catch (const std::exception& error) {
        LogWarning(error.what());
    }
}

void BingoErrorReporting::LogSurvey() {
    if (BingoService::Preferences->Has(SurveyKey))
        return;
    try {
        BingoService::Online->Client.AnalyticsClient
            ->LogHardwareSurvey(_deviceId.Get(), _deviceId.GetDevice().Model,
                                FeedbackTools::GetFeedbackBlock(/*isEncrypted=*/false))
            .Execute();
        BingoService::Preferences->Set(SurveyKey, 1);
    } catch (const std::exception& error) {
        LogWarning(std::string("The survey is postponed to the next start: ") + error.what());
    }
}

void LogException(const std::exception& error, const Text& context) {
    IErrorReporting& reporting = *BingoService::ErrorReporting;
    const Text phase = std::exchange(reporting.Context, context);
    LogException(error);
    reporting.Context = phase;
}

}  // namespace bingo
