#pragma once
#include <string>
#include <vector>

namespace bingo {

// What opens outside the game, in the programs that the player has chosen for it. Each operation is false
// when nothing opens.
class Desktop {
  public:
    virtual ~Desktop() = default;

    bool OpenAddress(const std::string& address);  // of a page, a mail or a store, and of nothing else

    virtual bool CanSendMail() const;
    bool ShowMail(std::string_view to, std::string_view subject, std::string_view body);

  protected:
    virtual bool Launch(const std::string& address);
};

// Opens nothing, and remembers what was asked for: for tests and runs without a window.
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
