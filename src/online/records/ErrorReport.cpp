#include "online/records/ErrorReport.h"

#include "foundation/StackTrace.h"
#include "foundation/fields/Fields.h"
#include "foundation/fields/TypeName.h"
#include "foundation/saving/Hash.h"

namespace bingo {

FIELDS(ErrorLog, stackTraceCrc, buildVersion, message, stackTrace, dateOfOccurance)
FIELDS(ErrorReport, platformType, deviceModel, errorLogs, currentClientUtcNow)
FIELDS(ErrorReportResponse)
FIELDS(ErrorReportRequest, report)

ExceptionChain ToExceptionChain(const std::exception& error) {
    ExceptionChain chain;
    try {
        std::rethrow_if_nested(error);
    } catch (const std::exception& inner) {
        chain = ToExceptionChain(inner);
    }
    chain.insert(chain.begin(), {GetFriendlyTypeName(typeid(error)), error.what(), StackTraceOf(error)});
    return chain;
}

std::string GetCombinedCallstack(const ExceptionChain& chain) {
    std::string text = "Main Stack:\n" + chain.at(0).StackTrace + "\n";
    for (std::size_t i = 1; i < chain.size(); ++i)
        text += ".Inner\n" + chain[i].StackTrace + "\n\n";
    return text;
}

std::string GetCombinedMessage(const ExceptionChain& chain) {
    std::string text = chain.at(0).Message;
    for (std::size_t i = 1; i < chain.size(); ++i)
        text += "> " + chain[i].Message + " \n";
    return text;
}

std::uint64_t GenerateStackTraceCrc(std::string_view stackTrace) {
    return XxHashEx::HashText(stackTrace);
}

std::uint64_t GenerateStackTraceCrc(const ExceptionChain& chain) {
    return GenerateStackTraceCrc(chain.at(0).ClassName + GetCombinedCallstack(chain));
}

}  // namespace bingo
