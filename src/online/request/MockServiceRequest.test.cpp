#include "online/request/MockServiceRequest.h"

#include <gtest/gtest.h>

namespace bingo {

class MockServiceRequestTest : public testing::Test {
  protected:
    // Takes the base type, which is what clients return.
    void Execute(ServiceRequest<int> request) {
        const auto onFailure = [this](const RequestInfo& failure) {
            Results += AsApplicationCodeString(failure.Code) + " " + failure.Description + ";";
            return true;
        };
        request.WithSuccessHandler([this](int response) { Results += std::to_string(response) + ";"; })
            .WithFailureHandler(onFailure)
            .WithFailureHandler(onFailure)
            .Execute();
    }
    std::string Results;
};

TEST_F(MockServiceRequestTest, RespondsWithinExecute) {
    MockServiceRequest<int> request;
    request.WithMockSuccess(7).WithMockFailure(ApplicationCode::HttpGone, "gone");
    Execute(request);
    Execute(request);
    Execute(request.SetMockResult(MockType::Failure));
    EXPECT_EQ(Results, "7;7;HttpGone gone;HttpGone gone;");
}

TEST_F(MockServiceRequestTest, CanWaitForComplete) {
    MockServiceRequest<int> request;
    Execute(request.WithMockSuccess(7).WithCompletesAutomatically(false));
    EXPECT_TRUE(request.IsRunning());
    EXPECT_EQ(Results, "");
    request.Complete();
    EXPECT_FALSE(request.IsRunning());
    EXPECT_EQ(Results, "7;");
}

}  // namespace bingo
