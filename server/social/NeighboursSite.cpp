// The stand-in social network's site under /social/. It doesn't use the game's sessions and checksums.
#include <fmt/format.h>

#include "foundation/text/StringTools.h"
#include "online/records/FacebookGraph.h"
#include "server/AllServices.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

constexpr std::size_t PageSize = 5;
constexpr std::string_view RequestPrefix = "request-";

template <class T>
T Read(const std::string& body) {
    try {
        return FromJson<T>(body);
    } catch (const std::exception& error) {
        throw Refusal(ApplicationCode::HttpBadRequest, error.what());
    }
}

List<neighbours::Name> ToNames(const Neighbours::People& people) {
    std::vector<neighbours::Name> names;
    for (const ServerNeighbour* const person : people)
        names.push_back({person->Id, person->Name});
    return names;
}

// Handles one request.
class Visit {
  public:
    Visit(Services& services, const SiteRequest& request)
        : _services(services), _network(Neighbours::Of(services)), _request(request) {}

    SiteFile Get() {
        const std::string_view path = _request.Path;
        if (path.empty())
            return {DrawNeighboursPage(_network), SiteFile::Html};
        if (path == "seats")
            return {ToJson(GetSeats())};
        if (path.starts_with("pictures/"))
            return {ReadContentFile("pictures", path.substr(path.find('/') + 1)), SiteFile::Png};
        if (path.starts_with("graph/"))
            return GetGraph(Split(path.substr(path.find('/') + 1), '/'));
        throw NotFound();
    }

    SiteFile Post() {
        const std::string_view path = _request.Path;
        if (path == "login") {
            const neighbours::Login login = _network.LogIn(Read<neighbours::Login>(_request.Web.Body).id);
            SettleResidents(_services);
            return {ToJson(login)};
        }
        if (path == "logout") {
            _network.LogOut(GetToken());
            return {"{}"};
        }

        const std::string me = Identify();
        if (path == "renew")
            return {ToJson(_network.Renew(GetToken()))};
        const auto message = Read<neighbours::Message>(_request.Web.Body);
        if (path == "recipients")
            return {ToJson(ToNames(_network.GetRecipients(me, message)))};
        if (path != "posts" && path != "requests")
            throw NotFound();
        const Neighbours::Sent sent = _network.Send(me, path == "requests", message);
        SettleResidents(_services);
        return {sent.IsRequest ? ToJson(FBInviteData{GetRequestId(sent), sent.Message.to}) : "{}"};
    }

  private:
    SiteFile GetGraph(const std::vector<std::string_view>& path) {
        const std::string node = UnescapeUri(path[0]);
        const std::string_view edge = path.size() > 1 ? path[1] : "";
        if (path.size() > 2)
            throw NotFound();
        if (const ServerNeighbour* const person = _network.Find(node); person && edge == "picture")
            return {ReadContentFile("pictures", person->Face + ".png"), SiteFile::Png};
        if (edge == "picture")
            throw NotFound();

        const std::string me = Identify();
        if (node.empty())
            return {ToJson(GetByIds())};
        if (node == "me" && edge.empty()) {
            const FBFriendData person = Describe(me);
            return {ToJson(FBAccountData{
                .name = person.name, .first_name = person.first_name, .id = me, .picture = person.picture})};
        }
        if (node == "me" && (edge == "friends" || edge == "invitable_friends"))
            return {ToJson(GetPage(edge == "friends" ? _network.GetFriends(me) : _network.GetInvitable(me)))};
        for (const Neighbours::Sent& sent : _network.GetSent())
            if (sent.IsRequest && sent.From == me && node == GetRequestId(sent) && edge.empty())
                return {
                    ToJson(FBRequestData{.id = node,
                                         .from = std::make_shared<FBRequestUserData>(Describe(me).name, me),
                                         .message = sent.Message.text,
                                         .created_time = DateToText(sent.Time),
                                         .data = sent.Message.data})};
        throw NotFound();
    }

    List<neighbours::Name> GetSeats() const {
        Neighbours::People seats;
        for (const ServerNeighbour& person : _services.Content->Tables.Neighbours)
            if (person.Role == NeighbourRole::Seat)
                seats.push_back(&person);
        return ToNames(seats);
    }

    // The limit parameter can only make pages shorter.
    FBGetFriendsData GetPage(const Neighbours::Ids& ids) const {
        const std::size_t size = std::clamp<std::size_t>(GetNumber("limit", PageSize), 1, PageSize);
        const std::size_t first = std::min(GetNumber("after", 0), ids.size());
        const std::size_t end = std::min(first + size, ids.size());

        FBGetFriendsData page{.data = std::vector<FBFriendData>(),
                              .paging = std::make_shared<FBPagingData>(),
                              .summary = std::make_shared<FBGetFriendsSummaryData>(int(ids.size()))};
        for (std::size_t i = first; i < end; ++i)
            page.data.push_back(Describe(ids[i]));
        if (end < ids.size())
            page.paging->next =
                fmt::format("{}{}?limit={}&after={}", _request.SiteUrl, _request.Path, size, end);
        return page;
    }

    Map<std::string, FBFriendData> GetByIds() const {
        const std::string list = _request.GetValue("ids");
        if (!list.starts_with('[') || !list.ends_with(']'))
            throw Refusal(ApplicationCode::HttpBadRequest, "ids must be a list in brackets");
        XDictionary<std::string, FBFriendData> people;
        for (const std::string_view part : Split(std::string_view(list).substr(1, list.size() - 2), ','))
            if (const std::string id = UnescapeUri(part); _network.Find(id))
                people[id] = Describe(id);
        return people;
    }

    FBFriendData Describe(const std::string& id) const {
        const ServerNeighbour& person = *_network.Find(id);
        const auto picture = std::make_shared<FBPictureData>(
            false, fmt::format("{}pictures/{}.png", _request.SiteUrl, EscapeUri(person.Face)));
        return {person.Name, person.Name + " " + person.Surname, id, std::make_shared<FBPicture>(picture)};
    }

    std::size_t GetNumber(std::string_view name, std::size_t missing) const {
        const auto number = FromText<std::int32_t>(_request.GetValue(name));
        return number >= 0 ? std::size_t(*number) : missing;
    }

    std::string GetToken() const {
        constexpr std::string_view Scheme = "Bearer ";
        const auto header = _request.Web.Headers.find("Authorization");
        return header != _request.Web.Headers.end() && header->second.starts_with(Scheme)
                   ? header->second.substr(Scheme.size())
                   : "";
    }

    std::string Identify() const {
        const std::optional<std::string> owner = _network.FindOwner(GetToken());
        if (!owner)
            throw Refusal(ApplicationCode::HttpUnauthorized, "Log in to Neighbours first");
        return *owner;
    }

    static std::string GetRequestId(const Neighbours::Sent& sent) {
        return fmt::format("{}{}", RequestPrefix, sent.Id);
    }
    static Refusal NotFound() { return {ApplicationCode::HttpNotFound, "Neighbours has no such thing"}; }

    Services& _services;
    Neighbours& _network;
    const SiteRequest& _request;
};

}  // namespace

void AddNeighbours(Services& services) {
    services.Network = std::make_unique<Neighbours>(services);
    services.Sites[std::string(neighbours::Root) + "/"] = [&services](const SiteRequest& request) {
        SiteFile file;
        services.Db.Transact([&] {
            Visit visit(services, request);
            file = request.Web.Method == "POST" ? visit.Post() : visit.Get();
        });
        return file;
    };
}

}  // namespace bingo
