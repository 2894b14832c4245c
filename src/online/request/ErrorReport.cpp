#include "online/request/ErrorReport.h"

#include "foundation/Fields.h"

namespace bingo {

FIELDS(ErrorLog, stackTraceCrc, buildVersion, message, stackTrace, dateOfOccurance)
FIELDS(ErrorReport, platformType, deviceModel, errorLogs, currentClientUtcNow)
FIELDS(ErrorReportResponse)
FIELDS(ErrorReportRequest, report)

}  // namespace bingo
