#include "online/records/Analytics.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(AnalyticsStatTrackResponse, Result)
FIELDS(AnalyticsStatTrackRequest, AppVersion, DeviceId, UserId, Source, Key, Value, Info, Parameters)
FIELDS(AnalyticsStatEventDto, AppVersion, DeviceId, UserId, Key, Value, Info, Parameters)
FIELDS(AnalyticsHardwareSurveyLogResponse, Result)
FIELDS(AnalyticsHardwareSurveyLogRequest, DeviceId, DeviceModel, Survey)
FIELDS(AnalyticsExceptionReportLogResponse, Result)
FIELDS(AnalyticsExceptionReportLogRequest, DateOccurred, DeviceId, DeviceModel, Message, StackTrace, Context,
       Meta)

}  // namespace bingo
