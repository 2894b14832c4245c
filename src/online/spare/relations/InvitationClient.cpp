#include "online/spare/relations/InvitationClient.h"

#include <fmt/format.h>

#include <algorithm>

#include "online/request/MockServiceRequest.h"
#include "online/request/RequestFactory.h"

namespace bingo {
namespace {

bool HasSucceeded(const InvitationResponseBase& response) {
    return response.responseStatus == InvitationResponseStatus::Success;
}

}  // namespace

ServiceRequest<InvitationGetResponse> InvitationClient::RefreshAll() {
    return _factory.Call(InvitationGetRequest())
        .WithSuccessHandler(_life.Tie([this](const InvitationGetResponse& response) { Start(response); }));
}

void InvitationClient::Start(const InvitationGetResponse& response) {
    if (!HasSucceeded(response))
        return;

    InvitationCache::Limits limits;
    for (const InvitationLimit& limit : response.invitationLimits)
        limits[limit.invitationType] = limit.max;
    _cache.Start(response.invites, limits, response.cacheHashes);

    for (const InvitationHandlerOutput& output : response.invitationHandlerOutputs) {
        const auto invitation = std::ranges::find(response.invites, output.invitationId, &InvitationDto::id);
        if (invitation != response.invites.end())
            Dispatch(&output, &*invitation);
    }
}

ServiceRequest<InvitationSendResponse> InvitationClient::Send(std::int64_t destUserId,
                                                              std::int64_t invitationTypeId) {
    const std::int64_t limit = GetInvitationLimit(invitationTypeId);
    const std::int64_t pending = std::ranges::count(GetInvitations(invitationTypeId),
                                                    InvitationStatus::Pending, &InvitationDto::status);
    if (pending >= limit)
        return MockServiceRequest<InvitationSendResponse>().WithMockSuccess(
            {{InvitationResponseStatus::Failure_InvitationOverflow,
              fmt::format("Invitation not sent because InvitationCache says user is over the limit for the "
                          "invitationType[id:{}] ({} out of {})",
                          invitationTypeId, pending, limit)}});

    return _factory.Call(InvitationSendRequest{destUserId, invitationTypeId})
        .WithSuccessHandler(_life.Tie([this](const InvitationSendResponse& response) {
            if (HasSucceeded(response) && response.sentInvite)
                _cache.AddOrUpdate(*response.sentInvite);
        }));
}

ServiceRequest<InvitationCancelResponse> InvitationClient::Cancel(std::int64_t invitationId) {
    return _factory.Call(InvitationCancelRequest{invitationId})
        .WithSuccessHandler(_life.Tie([this](const InvitationCancelResponse& response) {
            if (HasSucceeded(response) && response.canceled)
                _cache.AddOrUpdate(*response.canceled);
            Dispatch(response.invitationHandlerOutput.get(), response.canceled.get());
        }));
}

ServiceRequest<InvitationSetStatusResponse> InvitationClient::SetStatus(std::int64_t invitationId,
                                                                        InvitationStatus status) {
    return _factory.Call(InvitationSetStatusRequest{invitationId, status})
        .WithSuccessHandler(_life.Tie([this](const InvitationSetStatusResponse& response) {
            if (HasSucceeded(response) && response.altered)
                _cache.Remove(*response.altered);
            Dispatch(response.invitationHandlerOutput.get(), response.altered.get());
        }));
}

void InvitationClient::AddInvitationOutputHandler(const std::string& typeName,
                                                  IInvitationOutputHandler& handler) {
    _handlers.push_back({typeName, &handler});
}

void InvitationClient::RemoveInvitationOutputHandler(const IInvitationOutputHandler& handler) {
    std::erase_if(_handlers, [&](const Registration& each) { return each.Handler == &handler; });
}

std::vector<InvitationDto> InvitationClient::GetInvitationsHandledBy(
    const IInvitationOutputHandler& handler) const {
    std::vector<InvitationDto> invitations;
    for (const InvitationCache::Records& group : _cache.All().Values())
        if (!group.empty() && Handles(&handler, group.begin()->Value().invitationTypeName))
            std::ranges::copy(group.Values(), std::back_inserter(invitations));
    return invitations;
}

bool InvitationClient::Handles(const IInvitationOutputHandler* handler, const std::string& typeName) const {
    return std::ranges::any_of(_handlers, [&](const Registration& each) {
        return each.Handler == handler && each.TypeName == typeName;
    });
}

void InvitationClient::Dispatch(const InvitationHandlerOutput* output,
                                const InvitationDto* invitation) const {
    if (!output || !invitation)
        return;
    for (const auto& [typeName, handler] : std::vector(_handlers))  // a copy: handlers may change the list
        if (typeName == invitation->invitationTypeName && Handles(handler, typeName))
            handler->HandleInvitationOutput(output->output);
}

}  // namespace bingo
