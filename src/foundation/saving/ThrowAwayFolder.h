#pragma once
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <system_error>

namespace bingo {

// A temporary folder, for tests and for games whose data isn't kept. The destructor deletes it.
class ThrowAwayFolder {
  public:
    explicit ThrowAwayFolder(const std::filesystem::path& parent = std::filesystem::temp_directory_path()) {
        std::string name = parent / "bingo-XXXXXX";
        if (!::mkdtemp(name.data()))
            throw std::runtime_error("Can't create a folder like " + name);
        _path = name;
    }
    ThrowAwayFolder(const ThrowAwayFolder&) = delete;
    ~ThrowAwayFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }

    const std::filesystem::path& Path() const { return _path; }
    std::filesystem::path operator/(const std::filesystem::path& file) const { return _path / file; }

  private:
    std::filesystem::path _path;
};

}  // namespace bingo
