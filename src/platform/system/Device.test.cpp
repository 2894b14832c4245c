#include "platform/system/Device.h"

#include <gtest/gtest.h>
#include <stdlib.h>

namespace bingo {

// An environment variable, changed for the lifetime of the object. Null unsets it.
class Variable {
  public:
    Variable(const char* name, const char* value) : _name(name) {
        if (const char* const before = std::getenv(name))
            _before = before;
        Set(value);
    }
    ~Variable() { Set(_before ? _before->c_str() : nullptr); }
    void Set(const char* value) { value ? ::setenv(_name, value, 1) : ::unsetenv(_name); }

  private:
    const char* _name;
    std::optional<std::string> _before;
};

TEST(Device, FollowsXdgDataHome) {
    const Variable home("HOME", "/home/robin");
    Variable data("XDG_DATA_HOME", nullptr);
    EXPECT_EQ(Device::OfThisMachine().PersistentDataFolder, "/home/robin/.local/share/bingo");
    data.Set("/data");
    EXPECT_EQ(Device::OfThisMachine().PersistentDataFolder, "/data/bingo");
    data.Set("relative");
    EXPECT_EQ(Device::OfThisMachine().PersistentDataFolder, "/home/robin/.local/share/bingo");
}

TEST(Device, ReadsTheSystemLanguage) {
    const std::pair<const char*, const char*> cases[] = {
        {"fr_CA.UTF-8", "fr"}, {"es_MX", "es"}, {"fr", "fr"}, {"C.UTF-8", "en"}, {"POSIX", "en"}};
    for (const auto& [locale, language] : cases) {
        const Variable variable("LC_ALL", locale);
        EXPECT_EQ(Device::OfThisMachine().SystemLanguage, language) << locale;
    }
}

TEST(Device, ReadsFactsOfTheMachine) {
    const Device device = Device::OfThisMachine();
    EXPECT_GT(device.MemoryMegabytes, 0);
    EXPECT_FALSE(device.OperatingSystem.empty());
    EXPECT_FALSE(device.Processor.empty());
}

}  // namespace bingo
