#pragma once
#include "player/BingoOnlineManager.h"

namespace bingo {

struct BnEventMatchReportRequest;
struct BnMatchReportRequest;
struct MatchConfig;

// What the features give to the services and get from them. Each function is a list, a line for each step,
// and its order is behaviour. A feature that has a part in one of these calls adds its line there.

// After each login:
//
//     BingoService::Online->BnStart(CreateStartRequest(), onSuccess, onFailure);
//     …
//     HandleBnStartResponseSuccess(response);
BnStartRequest CreateStartRequest();
void HandleBnStartResponseSuccess(const BnStartResponse& response);

// At the end of a match: its report, and all that travels with it.
//
//     if (co_await SendMatchReport(report, roomId, cardNumber, bonusBingoCount))
//         Show(*BingoService::Online->Client.BnMatchClient->MatchReportResponse);
Ticket SendMatchReport(const BnMatchReportRequest& report, std::int64_t roomId, int cardNumber,
                       int bonusBingoCount);
Ticket SendEventMatchReport(const BnEventMatchReportRequest& report);
// Then the services would deal him another room of the event, or sell him this one of the story again.
bool IsBehindLateReport(const MatchConfig& config);

// In every fixed step, once the online manager is set up.
void TickOnlineFeatures(double seconds);

}  // namespace bingo
