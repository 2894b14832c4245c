#pragma once
#include "online/records/Facebook.h"
#include "online/request/Route.h"

namespace bingo {

// For games within the social network, which identify the player by signed data instead of a session.

struct BnFacebookGetDataResponse {
    Text Result;
    List<Text> Data;
};
struct BnFacebookGetDataRequest {
    using Route = Get<"/bn/store", BnFacebookGetDataResponse, Access::Open>;
    Text SignedData;
};

struct BnFacebookSetDataResponse {
    Text Result;
};
struct BnFacebookSetDataRequest {
    using Route = Post<"/bn/store", BnFacebookSetDataResponse, Access::Open>;
    Text SignedData;
};

struct BnFacebookSendMessageRequestPayload {
    Text RecipientId;
    Text Message;
    Text Title;
    Text ButtonTitle;
    Text Payload;
    Text ContextId;
};
struct BnFacebookSendMessageResponse {
    Text Result;
};
struct BnFacebookSendMessageRequest {
    using Route = Post<"/bnfacebooksend", BnFacebookSendMessageResponse, Access::Open>;
    Text SignedData;  // a BnFacebookSendMessageRequestPayload
};

struct BnWebhookEventRequest {
    using Route = Post<"/bn/webhook", NoResponse, Access::Open>;
    List<FacebookWebhookEntry> entry;
    Text object;
};
struct BnWebhookVerificationRequest {
    using Route = Get<"/bn/webhook", NoResponse, Access::Open>;
    Text hub_mode;
    Text hub_challenge;
    Text hub_verify_token;
};

}  // namespace bingo
