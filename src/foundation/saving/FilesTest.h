#pragma once
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>

namespace bingo {

// A folder of its own for a test, gone with it.
class TestFolder {
  public:
    explicit TestFolder(const std::filesystem::path& parent = std::filesystem::temp_directory_path()) {
        std::string name = parent / "bingo-test-XXXXXX";
        if (!::mkdtemp(name.data()))
            throw std::runtime_error("No folder for the test: " + name);
        _path = name;
    }
    TestFolder(const TestFolder&) = delete;
    ~TestFolder() { std::filesystem::remove_all(_path); }

    const std::filesystem::path& Path() const { return _path; }
    std::filesystem::path operator/(const std::filesystem::path& file) const { return _path / file; }

  private:
    std::filesystem::path _path;
};

}  // namespace bingo
