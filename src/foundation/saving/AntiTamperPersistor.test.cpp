#include "foundation/saving/AntiTamperPersistor.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <random>

#include "foundation/LogTest.h"
#include "foundation/saving/Hash.h"
#include "foundation/saving/ThrowAwayFolder.h"

using namespace bingo;

namespace {

constexpr std::int64_t User = 42;
constexpr std::string_view Key = "IapCatalogs";
constexpr int SmallChunks = AntiTamperPersistor::MinChunkSize;

// Returns the same value for the same number, too random to be compressed.
std::string Value(unsigned number) {
    std::mt19937 random(number);
    std::string value(random() % 400, '\0');
    for (char& c : value)
        c = static_cast<char>(random());
    return value;
}

// Returns what Load returns or throws.
std::string Outcome(const AntiTamperPersistor& persistor) {
    try {
        return persistor.Load(User, Key).value_or("nothing");
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

TEST(AntiTamperPersistor, LoadsWhatWasSaved) {
    InMemoryPersistor store;
    AntiTamperPersistor persistor(store, SmallChunks);
    EXPECT_EQ(persistor.Load(User, Key), std::nullopt);
    for (std::size_t size = 0; size < 200; ++size) {
        const std::string value = Value(1).append(200, ' ').substr(0, size);
        persistor.Save(User, Key, value);
        ASSERT_EQ(persistor.Load(User, Key), value) << size;
    }
    EXPECT_EQ(persistor.Load(User + 1, Key), std::nullopt);
    EXPECT_EQ(persistor.Load(User, "other"), std::nullopt);

    const AntiTamperPersistor ofLaterBuild(store, 100'000);
    EXPECT_EQ(ofLaterBuild.Load(User, Key), persistor.Load(User, Key));
}

TEST(AntiTamperPersistor, KeepsTheTwoNewestSaves) {
    InMemoryPersistor store;
    AntiTamperPersistor persistor(store);
    std::vector<std::size_t> recordCounts;
    for (int save = 0; save < 5; ++save) {
        persistor.Save(User, Key, "value");
        recordCounts.push_back(store.Storage.size());
    }
    EXPECT_EQ(recordCounts, (std::vector<std::size_t>{7, 13, 13, 13, 13}));
}

TEST(AntiTamperPersistor, RefusesChangedData) {
    InMemoryPersistor store;
    AntiTamperPersistor persistor(store, SmallChunks);
    const std::string value = Value(3);
    persistor.Save(User, Key, value);
    const auto saved = store.Storage;
    ASSERT_GT(saved.size(), 8u) << "fewer than three chunks";

    int withoutRecord = 0;
    for (const auto& [key, record] : saved) {
        for (std::size_t i = 0; i < record.size(); ++i) {
            store.Storage[key][i] ^= 1;
            ASSERT_EQ(Outcome(persistor), "Tampering Detected.") << "byte " << i;
            store.Storage[key] = record.substr(0, i);
            ASSERT_EQ(Outcome(persistor), "Tampering Detected.") << "cut to " << i;
            store.Storage[key] = record;
        }
        for (const auto& [otherKey, otherRecord] : saved) {
            store.Storage[key] = otherRecord;
            if (otherKey != key)
                ASSERT_NE(Outcome(persistor), value) << "another record in its place";
        }
        store.Storage.erase(key);
        withoutRecord += Outcome(persistor) == "nothing";
        ASSERT_NE(Outcome(persistor), value);
        store.Storage = saved;
    }
    EXPECT_EQ(withoutRecord, 1) << "only a missing last save number means that nothing was saved";
    EXPECT_EQ(persistor.Load(User, Key), value);
}

TEST(AntiTamperPersistor, SavesOverADamagedOldSave) {
    InMemoryPersistor store;
    AntiTamperPersistor persistor(store);
    persistor.Save(User, Key, "old");
    const auto old = store.Storage;
    persistor.Save(User, Key, "newer");
    for (const auto& [key, record] : old)
        if (store.Storage[key] == record)
            store.Storage[key] = "damaged";

    const LogTest log;
    persistor.Save(User, Key, "newest");
    EXPECT_EQ(persistor.Load(User, Key), "newest");
    EXPECT_EQ(log.Texts.size(), 1u);
}

// Players expect to find their data after an update.
TEST(AntiTamperPersistor, StoredFormNeverChanges) {
    InMemoryPersistor store;
    AntiTamperPersistor::Layers layers = AntiTamperPersistor::DefaultLayers();
    layers.EncryptorFunc = [](std::string_view) { return std::make_unique<NullEncryptor>(); };
    AntiTamperPersistor(store, SmallChunks, layers).Save(User, Key, std::string(100, 'a') + Value(5));
    std::string all;
    for (const auto& [key, record] : store.Storage)
        all += key + record;
    EXPECT_EQ(XxHashEx::Hash(all), 2765577142293854780u);
}

// Saves until the process is killed. As it is noexcept, the forked process can't return into the test.
void SaveOnAndOn(const std::filesystem::path& folder, std::atomic<unsigned>& finished) noexcept {
    DirectoryPersistor files(folder);
    AntiTamperPersistor persistor(files, SmallChunks);
    for (;; ++finished)
        persistor.Save(User, Key, Value(finished + 1));
}

TEST(AntiTamperPersistor, KeepsTheLastSaveWhenKilled) {
    const ThrowAwayFolder folder("/dev/shm");  // in memory, since flushing a disk would take most of the time
    void* shared = mmap(nullptr, sizeof(unsigned), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& finished = *new (shared) std::atomic<unsigned>(0);

    std::mt19937 random(1);
    // Stops early on a busy machine.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (int run = 0; run < 200 && std::chrono::steady_clock::now() < end; ++run) {
        const unsigned before = finished;
        const pid_t writer = fork();
        if (writer == 0)
            SaveOnAndOn(folder.Path(), finished);
        for (int i = 0; i < 100'000 && finished == before; ++i)
            usleep(100);  // waits for the first save
        usleep(random() % 3000);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        ASSERT_GT(finished, before) << "nothing is saved any more";

        DirectoryPersistor files(folder.Path());
        const std::optional<std::string> value = AntiTamperPersistor(files).Load(User, Key);
        if (value == Value(finished + 1))
            ++finished;  // it was killed before it could count the save
        ASSERT_EQ(value, Value(finished)) << "run " << run;
    }
    munmap(shared, sizeof(unsigned));
}
