#include "app/BingoLocalization.h"

#include <algorithm>
#include <ranges>

#include "app/Events.h"
#include "foundation/CsvReader.h"
#include "foundation/Log.h"

namespace bingo {
namespace {

constexpr const char* NoServer =
    "We're having trouble connecting to the servers. "
    "Please double check your Internet connection and try again.";

}  // namespace

const BingoLocalization::Texts BingoLocalization::BuiltIn = {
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
};

const std::string* BingoLocalization::Find(const std::string& key) const {
    for (const Texts* texts : {&_texts, &BuiltIn})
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
        Select(locale, table);
    _eventBus.Send(OnLanguageSelected{locale});
}

void BingoLocalization::Select(const std::string& locale, std::string_view table) {
    const std::vector<CsvRow> rows = ReadCsvRows(table);
    const auto column = rows.empty() ? 0 : std::ranges::find(rows[0], locale) - rows[0].begin();
    if (column == 0 || column == std::ssize(rows[0])) {
        LogWarning("The texts have no column \"" + locale + "\"");
        return;
    }
    _texts.clear();
    for (const auto& row : rows | std::views::drop(1)) {
        const std::string& key = row[0];
        const bool hasText = column < std::ssize(row) && !row[column].empty();
        if (!key.empty())
            _texts[key] = ConvertEscapeChars(hasText ? row[column] : key);
    }
    _locale = locale;
}

}  // namespace bingo
