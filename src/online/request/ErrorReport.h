#pragma once
#include "online/request/Route.h"

namespace bingo {

struct ReportSource {
    static constexpr auto TEST = "test";
    static constexpr auto SERVER = "server";
    static constexpr auto CLIENT_EDITOR = "client-editor";
    static constexpr auto CLIENT_IOS = "client-ios";
    static constexpr auto CLIENT_ANDROID = "client-android";
};

struct ErrorLog {
    Text stackTraceCrc;  // the XxHashOfText of the stack trace, by which the same fault is found again
    int buildVersion = 0;
    Text message;
    Text stackTrace;
    Date dateOfOccurance;
};
struct ErrorReport {
    Text platformType;  // a ReportSource
    Text deviceModel;
    List<ErrorLog> errorLogs;
    Date currentClientUtcNow;
};

struct ErrorReportResponse {};
struct ErrorReportRequest {
    using Route = Post<"/errorreporting/reportExceptions", ErrorReportResponse, Access::Open>;
    ErrorReport report;
};

}  // namespace bingo
