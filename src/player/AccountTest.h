#pragma once
#include "app/settings/BingoPreferences.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/clients/BingoClient.h"
#include "online/request/RequestTest.h"
#include "platform/system/CredentialStore.h"
#include "player/ClientManager.h"

namespace bingo {

// A social network at which the player's id is "42".
class WrapperTest : public LumoSocialWrapper {
  public:
    WrapperType GetWrapperType() const override { return WrapperType::Facebook; }
    const AuthData* GetAuthData() const override { return &_auth; }
    void Login(Callback<std::string> callback) override {
        ++LoginCount;
        IsWilling ? LumoSocialWrapper::Login(callback) : callback(false, "");
    }

    static WrapperTest& RegisterAt(LumoSocial& social) {
        social.RegisterWrapper(std::make_unique<WrapperTest>());
        return dynamic_cast<WrapperTest&>(*social.TryGetRegistered(WrapperType::Facebook));
    }

    bool IsWilling = true;
    int LoginCount = 0;

  private:
    AuthData _auth{WrapperType::Facebook, "42", "network-token"};
};

// The account manager with files of its own. The test responds in place of the server.
class AccountTest : public RequestTest {
  protected:
    AccountTest() { Restart(); }
    void Restart() {
        Preferences.emplace(Folder / "preferences");
        Credentials.emplace(Folder / "credentials");
        Accounts.emplace(Social, Clients, *Preferences, *Credentials);
    }
    void CheckHealth(std::string response = R"({"loginSalt":"salt"})") {
        Accounts->Healthcheck("Editor", "1", {}, {});
        Respond(std::move(response));
    }

    ThrowAwayFolder Folder;
    LumoSocial Social;
    BingoClient Clients{Factory, Time};
    std::optional<BingoPreferences> Preferences;
    std::optional<CredentialStore> Credentials;
    std::optional<ClientManager> Accounts;
};

}  // namespace bingo
