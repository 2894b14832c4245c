#include <fmt/format.h>

#include "server/social/Neighbours.h"

namespace bingo {
namespace {

constexpr auto Page = R"(<!doctype html>
<meta charset="utf-8">
<title>Neighbors</title>
<link rel="stylesheet" href="../pages/plain.css">
<h1>Neighbors</h1>
<p>This is a stand-in for a social network. It lives in the server of your game, and nothing here leaves this
machine. Everything that was sent is listed below.</p>
{}
)";

std::string Escape(std::string_view text) {
    std::string html;
    for (const char letter : text)
        html += std::string_view("&<>\"'").find(letter) == text.npos ? std::string(1, letter)
                                                                     : fmt::format("&#{};", int(letter));
    return html;
}

// Shows only our own pictures, at the server's current address. Other addresses are text, never links.
std::string DrawPicture(const std::string& address) {
    const std::string folder = std::string(neighbours::Root) + "/pictures/";
    const auto at = address.find(folder);
    return at == address.npos ? Escape(address)
                              : fmt::format(R"(<img src="pictures/{}" alt="">)",
                                            EscapeUri(address.substr(at + folder.size())));
}

std::string DrawMessage(Neighbours& network, const Neighbours::Sent& sent) {
    std::string names;
    for (const Text& id : sent.Message.to)
        names += (names.empty() ? "" : ", ") + network.GetFirstName(id);
    return fmt::format(R"(<article><h2><img src="graph/{}/picture" alt=""> {} {}{}</h2>
<p><b>{}</b> {}</p><p>{}</p><small>{} {}</small></article>
)",
                       EscapeUri(sent.From), Escape(network.GetFirstName(sent.From)),
                       sent.IsRequest  ? "invites "
                       : names.empty() ? "posts"
                                       : "posts to ",
                       Escape(names), Escape(sent.Message.title), Escape(sent.Message.text),
                       DrawPicture(sent.Message.picture), DateToText(sent.Time).substr(0, 10),
                       Escape(sent.Message.link));
}

}  // namespace

std::string DrawNeighboursPage(Neighbours& network) {
    std::string messages;
    for (const Neighbours::Sent& sent : network.GetSent())
        messages += DrawMessage(network, sent);
    return fmt::format(Page, messages.empty() ? "<p>Nothing yet.</p>" : messages);
}

}  // namespace bingo
