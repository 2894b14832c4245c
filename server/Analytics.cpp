#include "online/records/Analytics.h"

#include <fmt/format.h>

#include "foundation/text/Utf8.h"
#include "server/AllServices.h"

namespace bingo {
namespace {

// Anyone may send reports, so their size and number are limited: per kind, so that events can't push out
// exceptions.
constexpr int RowsMax = 200;
constexpr std::size_t ShortLength = 200, LongLength = 8000;  // in characters

using Facts = Map<std::string, std::string>;

std::string Cut(std::string_view text, std::size_t length = ShortLength) {
    return FirstCharacters(text, length);
}

void Keep(Services& services, const char* kind, const Caller& user,
          std::initializer_list<std::pair<const char*, std::string>> texts) {
    Facts facts;
    for (const auto& [name, text] : texts)
        facts[name] = text;
    services.Db.Run("INSERT INTO reports (kind, arrived, user, facts) VALUES (?, ?, ?, ?)", kind,
                    services.Time.UtcNow(), user.Id, facts);
    services.Db.Run(
        "DELETE FROM reports WHERE kind = ? AND id <= "
        "(SELECT id FROM reports WHERE kind = ? ORDER BY id DESC LIMIT 1 OFFSET ?)",
        kind, kind, RowsMax);
}

// Escapes a text, so that it can't control the terminal or fake another report.
std::string Harmless(std::string_view text) {
    std::string shown;
    while (text.ends_with('\n'))
        text.remove_suffix(1);
    while (!text.empty()) {
        const char32_t c = TakeCharacter(text);
        const bool isControl = c < 0x20 || (c >= 0x7F && c < 0xA0);
        const bool turnsWriting = (c >= 0x2028 && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069);
        if (c == '\n')
            shown += "\n             ";
        else if (isControl || turnsWriting)
            shown += fmt::format("\\u{:04X}", std::uint32_t(c));
        else
            AppendCharacter(c, shown);
    }
    return shown;
}

}  // namespace

void AddAnalytics(Services& services) {
    services.Db.DefineTables("analytics", {"CREATE TABLE reports (id INTEGER PRIMARY KEY, kind TEXT, arrived "
                                           "INTEGER, user INTEGER, facts TEXT)"});

    services.On<AnalyticsExceptionReportLogRequest>(
        [&services](const AnalyticsExceptionReportLogRequest& report, const Caller& user) {
            Keep(services, "exception", user,
                 {{"message", Cut(report.Message, LongLength)},
                  {"occurred", DateToText(report.DateOccurred)},
                  {"context", Cut(report.Context)},
                  {"meta", Cut(report.Meta)},
                  {"device", Cut(report.DeviceId)},
                  {"model", Cut(report.DeviceModel)},
                  {"stack", Cut(report.StackTrace, LongLength)}});
            return AnalyticsExceptionReportLogResponse{"Success"};
        });

    services.On<AnalyticsHardwareSurveyLogRequest>(
        [&services](const AnalyticsHardwareSurveyLogRequest& survey, const Caller& user) {
            Keep(services, "survey", user,
                 {{"device", Cut(survey.DeviceId)},
                  {"model", Cut(survey.DeviceModel)},
                  {"survey", Cut(survey.Survey, LongLength)}});
            return AnalyticsHardwareSurveyLogResponse{"Success"};
        });

    // An event belongs to the user of the session, whatever its UserId says.
    services.On<AnalyticsStatTrackRequest>(
        [&services](const AnalyticsStatTrackRequest& event, const Caller& user) {
            Keep(services, "event", user,
                 {{"key", Cut(event.Key)},
                  {"value", ToText(event.Value)},
                  {"info", Cut(event.Info)},
                  {"parameters", Cut(ToJson(event.Parameters), LongLength)},
                  {"source", Cut(event.Source)},
                  {"version", Cut(event.AppVersion)},
                  {"device", Cut(event.DeviceId)}});
            return AnalyticsStatTrackResponse{"Success"};
        });
}

std::string ListReports(Services& services) {
    std::string text;
    for (const auto& [kind, arrived, userId, facts] : services.Db.All<std::string, Date, std::int64_t, Facts>(
             "SELECT kind, arrived, user, facts FROM reports ORDER BY id DESC")) {
        text += DateToText(arrived) + " " + kind + (userId ? fmt::format(" of user {}\n", userId) : "\n");
        for (const auto& [name, fact] : facts)
            if (!fact.empty())
                text += fmt::format("  {:<11}{}\n", name, Harmless(fact));
        text += '\n';
    }
    return text.empty() ? "Nothing has been reported.\n" : text;
}

}  // namespace bingo
