#include "platform/system/TextStore.h"

#include <fmt/format.h>

#include "foundation/Log.h"
#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "platform/system/BackgroundFile.h"

namespace bingo {

TextStore::TextStore(std::filesystem::path file, Readers readers)
    : _file(std::move(file)), _readers(readers), _texts(XDictionary<std::string, std::string>()) {
    if (_file.empty())
        return;
    Load();
    LoadNotes();
}

void TextStore::SaveInBackground() {
    if (!_background && _readers == Readers::All)
        _background = std::make_shared<BackgroundFile>(_file);
}

bool TextStore::SetAll(std::initializer_list<std::pair<std::string_view, std::string>> texts) {
    for (const auto& [key, text] : texts) {
        if (const std::string* const before = _texts.Find(key); !before || *before != text) {
            _texts.Add(std::string(key), text);
            _isSaved = false;
        }
    }
    return _isSaved || Save();
}

bool TextStore::Delete(std::string_view key) {
    return _texts.Remove(key) || !_isSaved ? Save() : true;
}

bool TextStore::DeleteAll() {
    _texts.clear();
    return Save();
}

void TextStore::Load() {
    try {
        if (const auto json = ReadFile(_file))
            _texts = FromJson<Map<std::string, std::string>>(*json);
    } catch (const std::exception& error) {
        std::filesystem::path aside = _file;
        aside += ".damaged";
        std::error_code failure;
        std::filesystem::rename(_file, aside, failure);
        LogError(fmt::format("{} can't be read ({}); {}", _file.string(), error.what(),
                             failure ? "it will be replaced" : "kept as " + aside.filename().string()));
        _texts.Clear(false);
    }
}

void TextStore::LoadNotes() {
    if (auto noted = BackgroundFile::ReadNote<Map<std::string, std::string>>(_file)) {
        _texts = std::move(*noted);
        _isSaved = false;
    }
}

bool TextStore::Save() {
    if (_file.empty())
        return true;
    try {
        if (_background) {
            _background->Write(ToJson(_texts));
        } else {
            const auto write = _readers == Readers::User ? WritePrivateFile : WriteFile;
            write(_file, ToJson(_texts));
            BackgroundFile::RemoveNotes(_file);
        }
        _isSaved = true;
    } catch (const std::exception& error) {
        LogError(fmt::format("Not saved: {}", error.what()));
        _isSaved = false;
    }
    return _isSaved;
}

}  // namespace bingo
