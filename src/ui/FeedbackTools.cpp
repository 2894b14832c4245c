#include "ui/FeedbackTools.h"

#include <fmt/chrono.h>

#include "app/settings/DeviceInfo.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/Crypto.h"
#include "platform/system/Desktop.h"
#include "player/ClientManager.h"
#include "player/User.h"
#include "ui/BingoPopup.h"

namespace bingo::FeedbackTools {
namespace {

std::string GetLocalDate() {
    const Clock& time = BingoService::Application->Time;
    const Date local = time.UtcNow() + std::chrono::minutes(time.LocalOffsetMinutes());
    return fmt::format("{:%Y-%m-%d %H:%M:%S}", fmt::gmtime(std::time_t(ToUnixTime(local))));
}

void Fill(XDictionary<std::string, Value>& block) {
    DeviceInfoId& id = *BingoService::DeviceIdProvider;
    const Device& device = id.GetDevice();
    block["Net"] = ToText(device.GetReachability());
    block["AdId"] = id.Get();
    block["AdIdType"] = id.Type();
    block["DModel"] = device.Model;
    block["GDevice"] = device.GraphicsName;
    block["GVendor"] = device.GraphicsVendor;
    block["GVersion"] = device.GraphicsVersion;
    block["GTexture"] = device.MaxTextureSide;
    block["VMemory"] = device.GraphicsMemoryMegabytes;
    block["OS"] = device.OperatingSystem;
    block["PROC"] = device.Processor;
    block["RAM"] = device.MemoryMegabytes;

    const IConfigProvider& config = *BingoService::Config;
    block["VName"] = config.Query("version.Name", BnVersionDefault::Name);
    block["VCode"] = config.Query("version.Code", BnVersionDefault::Code);
    block["VSource"] = config.Query("version.Source", BnVersionDefault::Source);
    block["Client"] = config.Query("client.ClientType", "Unknown");
    block["ClientDate"] = GetLocalDate();
    block["Server"] = config.Query("client.ServerUrl", "");
    block["AssetBundle"] = config.Query("client.AssetBundleUrl", "");
    block["StoredUserId"] = BingoService::ClientManager->StoredUserId();
    block["UserId"] = BingoService::User->GetZeltaUserId();
}

void OpenStorePage() {
    if (!BingoService::Desktop->OpenAddress(BingoService::Config->Query(ReviewSetting, "")))
        BingoPopup::ShowError("Warning_Unknown");
}

}  // namespace

bool ShowEmail(const std::string& to, const std::string& subject, const std::string& body) {
    return BingoService::Desktop->ShowMail(to, subject, body);
}

void ShowRate() {
    if (BingoService::Config->Query(ReviewSetting, "").empty())
        BingoPopup::ShowMessage("RateThisApp_NoPage", "Btn_Close", "RateThisApp_Title");
    else
        BingoPopup::ShowConfirmation("RateThisApp_Title", "RateThisApp_Desc", "Btn_Yes", "Btn_No",
                                     OpenStorePage);
}

std::string GetFeedbackBlock(bool isEncrypted) {
    Map<std::string, Value> block = XDictionary<std::string, Value>();
    try {
        Fill(block);
    } catch (const std::exception& error) {
        // An incomplete block still helps.
        LogWarning(std::string("The feedback block is incomplete: ") + error.what());
    }
    const std::string json = ToJson(block);
    if (!isEncrypted)
        return json;
    return ToUpper(ToHexString(Crypto::Encrypt(BingoService::Config->Query(KeySetting, ""), json)));
}

}  // namespace bingo::FeedbackTools
