#pragma once
#include "foundation/fields/Value.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

struct AnalyticsStatTrackResponse {
    TEXTS(RequestResult, Success, Failure_Unknown);
    Text Result;
};
struct AnalyticsStatTrackRequest {
    using Route = Post<"/analytics/track", AnalyticsStatTrackResponse>;
    Text AppVersion;
    Text DeviceId;
    Text UserId;
    Text Source;
    Text Key;  // what happened
    double Value = 0;
    Text Info;
    Map<std::string, bingo::Value> Parameters;
};
struct AnalyticsStatEventDto {
    Text AppVersion;
    Text DeviceId;
    Text UserId;
    Text Key;
    double Value = 0;
    Text Info;
    Map<std::string, bingo::Value> Parameters;
};

struct AnalyticsHardwareSurveyLogResponse {
    TEXTS(RequestResult, Success, Failure_Unknown);
    Text Result;
};
struct AnalyticsHardwareSurveyLogRequest {
    using Route = Post<"/analytics/survey", AnalyticsHardwareSurveyLogResponse, Access::Open>;
    Text DeviceId;
    Text DeviceModel;
    Text Survey;
};

struct AnalyticsExceptionReportLogResponse {
    TEXTS(RequestResult, Success, Failure_Unknown);
    Text Result;
};
struct AnalyticsExceptionReportLogRequest {
    using Route = Post<"/analytics/exception", AnalyticsExceptionReportLogResponse, Access::Open>;
    Date DateOccurred;
    Text DeviceId;
    Text DeviceModel;
    Text Message;
    Text StackTrace;
    Text Context;
    Text Meta;
};

}  // namespace bingo
