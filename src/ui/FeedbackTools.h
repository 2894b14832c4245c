#pragma once
#include <string>

// How the player reaches the support and the store.
namespace bingo::FeedbackTools {

constexpr auto KeySetting = "client.FeedbackKey";  // whoever reads the mails needs it too
constexpr auto ReviewSetting = "client.ReviewUrl";

// False, with nothing shown, when the device has no mail.
bool ShowEmail(const std::string& to, const std::string& subject, const std::string& body);

void ShowRate();  // asks him, and opens the game's page in the store

// What the support wants to know of device, build and account, in JSON. Enciphered it is hexadecimal.
std::string GetFeedbackBlock(bool isEncrypted);

}  // namespace bingo::FeedbackTools
