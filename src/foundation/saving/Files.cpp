#include "foundation/saving/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>

namespace bingo {
namespace {

using std::filesystem::path;

constexpr mode_t ForAll = 0666;  // minus the umask
constexpr mode_t ForUser = 0600;

// An open file. Errors throw with the path and the reason.
class OpenFile {
  public:
    OpenFile(const path& file, int flags, mode_t mode = 0)
        : _path(file), _descriptor(Check(::open(file.c_str(), flags | O_CLOEXEC, mode))) {}
    OpenFile(const OpenFile&) = delete;
    ~OpenFile() { ::close(_descriptor); }

    std::string Read() const {
        struct stat status;
        Check(::fstat(_descriptor, &status));
        std::string bytes(std::size_t(status.st_size) + 1, '\0');  // one more, to detect the end of the file
        std::size_t size = 0;
        while (const auto count = Check(::read(_descriptor, bytes.data() + size, bytes.size() - size))) {
            size += std::size_t(count);
            if (size == bytes.size())
                bytes.resize(2 * size);  // the file has grown, or is in /proc, where sizes are 0
        }
        bytes.resize(size);
        return bytes;
    }

    void Write(std::string_view bytes) const {
        while (!bytes.empty())
            bytes.remove_prefix(std::size_t(Check(::write(_descriptor, bytes.data(), bytes.size()))));
    }

    void Flush() const { Check(::fsync(_descriptor)); }

    // Ignores file systems that can't flush folders.
    void FlushFolder() const {
        if (::fsync(_descriptor) != 0 && errno != EINVAL)
            Check(-1);
    }

  private:
    template <class Result>
    Result Check(Result result) const {
        if (result < 0)
            throw std::runtime_error(
                fmt::format("{}: {}", _path.string(), std::generic_category().message(errno)));
        return result;
    }

    path _path;
    int _descriptor;
};

void MakeFolderOf(const path& file) {
    if (file.has_parent_path())
        std::filesystem::create_directories(file.parent_path());
}

void Replace(const path& file, std::string_view bytes, mode_t mode) {
    MakeFolderOf(file);
    path temporary = file;
    temporary += ".tmp";
    std::filesystem::remove(temporary);  // left by a killed run, maybe with another mode
    try {
        const OpenFile output(temporary, O_WRONLY | O_CREAT | O_EXCL, mode);
        output.Write(bytes);
        output.Flush();
        std::filesystem::rename(temporary, file);
        // Flushes the folder too, since it contains the new name.
        OpenFile(file.has_parent_path() ? file.parent_path() : ".", O_RDONLY).FlushFolder();
    } catch (...) {
        std::error_code ignored;
        std::filesystem::remove(temporary, ignored);
        throw;
    }
}

}  // namespace

std::optional<std::string> ReadFile(const path& file) {
    if (!std::filesystem::exists(file))
        return std::nullopt;
    return OpenFile(file, O_RDONLY).Read();
}

void WriteFile(const path& file, std::string_view bytes) {
    Replace(file, bytes, ForAll);
}

void WritePrivateFile(const path& file, std::string_view bytes) {
    Replace(file, bytes, ForUser);
}

void AppendFile(const path& file, std::string_view bytes) {
    MakeFolderOf(file);
    OpenFile(file, O_WRONLY | O_CREAT | O_APPEND, ForAll).Write(bytes);
}

std::vector<path> ListFiles(const path& folder) {
    std::vector<path> files;
    if (!std::filesystem::exists(folder))
        return files;

    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_regular_file())
            files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

FolderLock::FolderLock(const path& folder) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    _descriptor = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_descriptor >= 0 && ::flock(_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        ::close(_descriptor);
        throw std::runtime_error(fmt::format(
            "The game is already running with the data in {}. Close it, or give this one another folder with "
            "XDG_DATA_HOME.",
            folder.string()));
    }
}

FolderLock::~FolderLock() {
    if (_descriptor >= 0)
        ::close(_descriptor);
}

}  // namespace bingo
