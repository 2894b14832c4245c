#pragma once
#include "online/records/FacebookGraph.h"

namespace bingo {

// Messages between our services and the social network.

namespace facebook {

struct BatchRequest {
    Text method;
    Text relative_url;
};
struct BatchHeader {
    Text name;
    Text value;
};
struct BatchResponse {
    std::int32_t code = 0;
    List<BatchHeader> headers;
    Text body;
};

struct ContextType {
    static constexpr auto Solo = "SOLO", Thread = "THREAD";
};
struct MessagingType {
    static constexpr auto MessageTag = "MESSAGE_TAG", Update = "UPDATE";
};
struct NotificationType {
    static constexpr auto Regular = "REGULAR", SilentPush = "SILENT_PUSH", NoPush = "NO_PUSH";
};
struct Tag {
    static constexpr auto NonPromotionSubscription = "NON_PROMOTIONAL_SUBSCRIPTION";
};

}  // namespace facebook

struct FacebookSignedDataDto {
    Text algorithm;
    std::int64_t issued_at = 0;
    Text player_id;
    Text request_payload;
};
struct FacebookAccessTokenResponse {
    Text access_token;
    Text token_type;
    std::shared_ptr<FBErrorResult> error;
};

// Applications and pages.

struct FacebookAppData {
    Text category;
    Text link;
    Text name;
    Text id;
};
struct FacebookPageData {
    Text name;
    Text id;
};
struct FacebookAppIdData {
    Text id;
    std::shared_ptr<FacebookPageData> app;
};
struct FacebookAppIdResponse {
    List<FacebookAppIdData> data;
    std::shared_ptr<FBPagingData> paging;
    std::shared_ptr<FBErrorResult> error;
};
struct FacebookPageIdData {
    Text id;
    std::shared_ptr<FacebookPageData> page;
};
struct FacebookPageIdResponse {
    List<FacebookPageIdData> data;
    std::shared_ptr<FBPagingData> paging;
    std::shared_ptr<FBErrorResult> error;
};
struct FacebookLeaderboardResetRequest {
    Text name;
    Text reset_time;
};
struct FacebookLeaderboardResetResponse {
    bool success = false;
    std::shared_ptr<FBErrorResult> error;
};

// Messages to players.

struct FacebookMessageMetadata {
    Text context_id;
};
struct FacebookMessageButton {
    Text type;
    Text title;
    Text payload;
    std::shared_ptr<FacebookMessageMetadata> game_metadata;
};
struct FacebookMessageElement {
    Text title;
    List<FacebookMessageButton> buttons;
};
struct FacebookMessagePayload {
    Text template_type;
    List<FacebookMessageElement> elements;
};
struct FacebookMessageAttachment {
    Text type;
    std::shared_ptr<FacebookMessagePayload> payload;
};
struct FacebookMessage {
    std::shared_ptr<FacebookMessageAttachment> attachment;
};
struct FacebookTarget {
    Text id;
};
struct FacebookMessageRequest {
    Text messaging_type;
    std::shared_ptr<FacebookTarget> recipient;
    std::shared_ptr<FacebookMessage> message;
};
struct FacebookMessageResponse {
    Text recipient_id;
    Text message_id;
    std::shared_ptr<FBErrorResult> error;
};
struct FacebookMessageCreateRequest {
    List<FacebookMessage> messages;
};
struct FacebookMessageCreateResponse {
    std::int64_t message_creative_id = 0;
    std::shared_ptr<FBErrorResult> error;
};
struct FacebookMessageBroadcastRequest {
    std::int64_t message_creative_id = 0;
    Text notification_type;
    Text messaging_type;
    Text tag;
};
struct FacebookMessageBroadcastResponse {
    std::int64_t broadcast_id = 0;
    std::shared_ptr<FBErrorResult> error;
};

// Reports from the social network.

struct FacebookWebhookMessageQuickReply {
    Text payload;
};
struct FacebookWebhookMessageAttachment {
    Text type;
    Text title;
    Text url;
};
struct FacebookWebhookMessage {
    Text mid;
    std::int64_t seq = 0;
    Text text;
    std::shared_ptr<FacebookWebhookMessageQuickReply> quick_reply;
    List<FacebookWebhookMessageAttachment> attachments;
};
struct FacebookWebhookGamePlay {
    Text game_id;
    Text player_id;
    Text context_type;
    Text context_id;
    std::int64_t score = 0;
    Text payload;
};
struct FacebookWebhookEntryMessaging {
    std::shared_ptr<FacebookTarget> sender;
    std::shared_ptr<FacebookTarget> recipient;
    std::int64_t timestamp = 0;
    std::shared_ptr<FacebookWebhookMessage> message;
    std::shared_ptr<FacebookWebhookGamePlay> game_play;
};
struct FacebookWebhookEntry {
    Text id;
    std::int32_t time = 0;
    List<FacebookWebhookEntryMessaging> messaging;
};
struct FacebookWebhookEntryChangeValue {
    Text verb;
    Text object_id;
};
struct FacebookWebhookEntryChange {
    Text field;
    std::shared_ptr<FacebookWebhookEntryChangeValue> value;
};
struct FacebookWebhook {
    List<FacebookWebhookEntry> entry;
    Text object;
};
struct FacebookWebhookEventRequest {
    List<FacebookWebhookEntry> entry;
    Text object;
};
struct FacebookWebhookVerificationRequest {
    Text hub_mode;
    Text hub_challenge;
    Text hub_verify_token;
};

}  // namespace bingo
