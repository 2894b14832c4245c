#pragma once
#include <string>

// Mails to support, and ratings in the store.
namespace bingo::FeedbackTools {

constexpr auto KeySetting = "client.FeedbackKey";  // encrypts the feedback block; support needs it too
constexpr auto ReviewSetting = "client.ReviewUrl";

// Opens a new mail. Returns false if the device has no mail program.
bool ShowEmail(const std::string& to, const std::string& subject, const std::string& body);

void ShowRate();  // asks first, then opens the game's page in the store

// Returns what support needs to know of device, build and account, as JSON; in hexadecimal if encrypted.
std::string GetFeedbackBlock(bool isEncrypted);

}  // namespace bingo::FeedbackTools
