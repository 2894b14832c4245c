#include "app/BingoLocalization.h"

#include <optional>
#include <ranges>

#include "app/Events.h"
#include "foundation/Log.h"
#include "foundation/fields/CsvReader.h"

namespace bingo {
namespace {

constexpr const char* NoServer =
    "We're having trouble connecting to the servers. "
    "Please double check your Internet connection and try again.";

constexpr std::pair<const char*, const char*> BuiltIn[] = {
    {"Warning_Title", "Whoops!"},
    {"Warning_Version_Upgrade", "A new version is available! Please update to the latest version!"},
    {"Warning_Network_Internet",
     "Network connection was lost. Please double check your Internet connection and try again."},
    {"Warning_Network_Timeout",
     "Network connection timed out. Please double check your Internet connection and try again."},
    {"Warning_Network_Server", NoServer},
    {"Warning_HttpClientError", NoServer},
    {"Warning_Net_Asset",
     "There was problem with downloading the new content. Please check your Internet connection and "
     "restart the app to try again."},
    {"Warning_Server_Maintenance",
     "We apologize, but our servers are under maintenance. Please come back later."},
    {"Warning_Social_Init", "Facebook has failed to login."},
    {"Warning_Social_Login", "Facebook has failed to login."},
    {"Warning_Unknown", NoServer},
    {"Try_Again", "Try Again"},
    {"Btn_Retry", "Retry"},
    {"Btn_OK", "OK"},
    {"Btn_Quit", "Quit"},
    {"Btn_Yes", "Yes"},
    {"Btn_No", "No"},
    {"Btn_Close", "Close"},
    {"Confirm_Title", "Are you sure?"},
    {"Popup_Quit_Confirmation_Text", "Do you want to leave the game?"},
};

std::optional<std::size_t> FindColumn(const std::vector<CsvRow>& rows, const std::string& locale) {
    for (std::size_t column = 1; !rows.empty() && column < rows[0].size(); ++column)
        if (rows[0][column] == locale)
            return column;
    return std::nullopt;
}

}  // namespace

void BingoLocalization::Add(const std::string& key, std::string_view text) {
    if (!key.empty() && !text.empty())
        _builtIn[key] = ConvertEscapeChars::Substitute(text);
}

void BingoLocalization::Reset() {
    _builtIn.clear();
    for (const auto& [key, text] : BuiltIn)
        Add(key, text);
}

const std::string* BingoLocalization::Find(const std::string& key) const {
    for (const Texts* texts : {&_textsByLocale.at(_locale), &_builtIn})
        if (const auto text = texts->find(key); text != texts->end())
            return &text->second;
    return nullptr;
}

std::string BingoLocalization::Get(const std::string& key, const std::vector<TextToken>& tokens) const {
    const std::string* const text = Find(key);
    return ReplaceAll(text ? *text : key, tokens);
}

void BingoLocalization::SetLocale(const std::string& locale, std::string_view table) {
    if (locale != _locale)
        SelectLocale(locale, table);
    _eventBus.Send(OnLanguageSelected{locale});
}

void BingoLocalization::SelectLocale(const std::string& locale, std::string_view table) {
    const std::vector<CsvRow> rows = CsvReader::Read(table);
    if (const auto column = FindColumn(rows, locale)) {
        Texts& texts = _textsByLocale[locale];
        for (const CsvRow& row : rows | std::views::drop(1)) {
            const std::string& key = row[0];
            const bool hasText = *column < row.size() && !row[*column].empty();
            if (!key.empty())
                texts[key] = ConvertEscapeChars::Substitute(hasText ? row[*column] : key);
        }
    } else {
        LogWarning("The texts have no column \"" + locale + "\"");
    }
    if (!locale.empty() && _textsByLocale.contains(locale))
        _locale = locale;
}

}  // namespace bingo
