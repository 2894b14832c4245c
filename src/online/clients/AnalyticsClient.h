#pragma once
#include "online/records/Analytics.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Reports usage, hardware and errors to the services.
class AnalyticsClient {
  public:
    explicit AnalyticsClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<AnalyticsStatTrackResponse> Track(const AnalyticsStatTrackRequest& request);
    ServiceRequest<AnalyticsHardwareSurveyLogResponse> LogHardwareSurvey(const Text& deviceId,
                                                                         const Text& deviceModel,
                                                                         const Text& survey);
    ServiceRequest<AnalyticsExceptionReportLogResponse> LogExceptionReport(
        Date dateOccurred, const Text& deviceId, const Text& deviceModel, const Text& message,
        const Text& stackTrace, const Text& context, const Text& meta);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
