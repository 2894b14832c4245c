#include "online/records/BnFacebook.h"

#include "foundation/fields/Fields.h"

namespace bingo {

FIELDS(BnFacebookGetDataResponse, Result, Data)
FIELDS(BnFacebookGetDataRequest, SignedData)
FIELDS(BnFacebookSetDataResponse, Result)
FIELDS(BnFacebookSetDataRequest, SignedData)
FIELDS(BnFacebookSendMessageRequestPayload, RecipientId, Message, Title, ButtonTitle, Payload, ContextId)
FIELDS(BnFacebookSendMessageResponse, Result)
FIELDS(BnFacebookSendMessageRequest, SignedData)
FIELDS(BnWebhookEventRequest, entry, object)
FIELDS(BnWebhookVerificationRequest, hub_mode, hub_challenge, hub_verify_token)

}  // namespace bingo
