#include "online/clients/AnalyticsClient.h"

#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<AnalyticsStatTrackResponse> AnalyticsClient::Track(const AnalyticsStatTrackRequest& request) {
    return _factory.Call(request);
}

ServiceRequest<AnalyticsHardwareSurveyLogResponse> AnalyticsClient::LogHardwareSurvey(const Text& deviceId,
                                                                                      const Text& deviceModel,
                                                                                      const Text& survey) {
    return _factory.Call(AnalyticsHardwareSurveyLogRequest{deviceId, deviceModel, survey});
}

ServiceRequest<AnalyticsExceptionReportLogResponse> AnalyticsClient::LogExceptionReport(
    Date dateOccurred, const Text& deviceId, const Text& deviceModel, const Text& message,
    const Text& stackTrace, const Text& context, const Text& meta) {
    return _factory.Call(AnalyticsExceptionReportLogRequest{dateOccurred, deviceId, deviceModel, message,
                                                            stackTrace, context, meta});
}

}  // namespace bingo
