#pragma once
#include <string>
#include <vector>

namespace bingo {

// The player's default programs for web pages and emails. OpenAddress and ShowMail return true once a program
// has been started, even if it then opens nothing.
class Desktop {
  public:
    virtual ~Desktop() = default;

    bool OpenAddress(const std::string& address);  // only web pages, emails and app stores

    virtual bool CanSendMail() const;
    bool ShowMail(std::string_view to, std::string_view subject, std::string_view body);

  protected:
    virtual bool Launch(const std::string& address);
};

// A desktop that records addresses instead of opening them, as in tests and headless runs.
class HeadlessDesktop : public Desktop {
  public:
    bool CanSendMail() const override { return HasMail; }
    bool HasMail = true;
    std::vector<std::string> Opened;

  protected:
    bool Launch(const std::string& address) override {
        Opened.push_back(address);
        return true;
    }
};

}  // namespace bingo
