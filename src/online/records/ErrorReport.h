#pragma once
#include <exception>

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
    Text stackTraceCrc;  // from GenerateStackTraceCrc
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
    std::shared_ptr<ErrorReport> report;
};

// A chain lists an exception and its nested exceptions, outermost first.
struct ExceptionLink {
    std::string ClassName;
    std::string Message;
    std::string StackTrace;  // empty if no longer known
};
using ExceptionChain = std::vector<ExceptionLink>;
ExceptionChain ToExceptionChain(const std::exception& error);

std::string GetCombinedCallstack(const ExceptionChain& chain);
std::string GetCombinedMessage(const ExceptionChain& chain);

// Return a hash that doesn't depend on the device.
std::uint64_t GenerateStackTraceCrc(std::string_view stackTrace);
std::uint64_t GenerateStackTraceCrc(const ExceptionChain& chain);

}  // namespace bingo
