#pragma once
#include "player/BingoOnlineManager.h"

namespace bingo {

struct BnEventMatchReportRequest;
struct BnMatchReportRequest;
struct MatchConfig;

// What the features add to the shared requests, and who gets the responses. Most functions are lists, with a
// line for each step, and the order matters. A feature that takes part in one of these requests adds its line
// there.

// After each login:
//
//     BingoService::Online->BnStart(CreateStartRequest(), onSuccess, onFailure);
//     …
//     HandleBnStartResponseSuccess(response);
BnStartRequest CreateStartRequest();
void HandleBnStartResponseSuccess(const BnStartResponse& response);

// Sends the report of a match, and everything that the features add to it.
Ticket SendMatchReport(const BnMatchReportRequest& report, std::int64_t roomId, int cardNumber,
                       int bonusBingoCount);
Ticket SendEventMatchReport(const BnEventMatchReportRequest& report);
// Returns whether the match has to wait for an earlier report. Otherwise a room that is already won might be
// started again, and in the story charged for again.
bool IsBehindOverdueReport(const MatchConfig& config);

// Call this in every fixed step, once the online manager is set up.
void TickOnlineFeatures(double seconds);

}  // namespace bingo
