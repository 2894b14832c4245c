#include "online/records/Lobby.h"

#include <gmock/gmock.h>

#include "foundation/fields/Convert.h"

namespace bingo {

TEST(Lobby, ParsesDecorators) {
    const auto dto = FromJson<FullLobbyDto>(R"({"name":"garden","layouts":[{"path":"main","buttons":[
        [{"name":"A","decorators":[{"type":"image","target":"t","source":"s","name":"n"},
                                   {"type":"winners","target":"t","contestId":"42"}]},{"name":"B"}],
        [{"name":"C","actions":["play"]}]]}]})");
    const lobby::Lobby lobby = lobby::ToLobby(dto);
    const auto& tiles = lobby.layouts.at(0).buttons;
    ASSERT_EQ(tiles.size(), 3u);
    EXPECT_TRUE(std::get<lobby::Image>(tiles[0].decorators.at(0)).path.IsAbsent());
    EXPECT_EQ(std::get<lobby::Winners>(tiles[0].decorators.at(1)).contestId, 42);
    EXPECT_EQ(tiles[2].actions.at(0), "play");
}

TEST(Lobby, RejectsInvalidDecorators) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"target":"t"})", "'type' not found, corrupted decorator payload?"},
        {R"({"type":"Image"})", "Unrecognized 'type' - Image"},
        {R"({"type":"label","target":"t"})", "'text' not found, corrupted decorator payload?"},
        {R"({"type":"winners","target":"t","contestId":"x"})", "'contestId' is \"x\", expected a number"}};
    for (const auto& [payload, message] : cases)
        EXPECT_THAT(([&] { lobby::ToDecorator(FromJson<Map<std::string, Text>>(payload)); }),
                    testing::ThrowsMessage<std::runtime_error>(message));
}

}  // namespace bingo
