#include "match/display/RootGameplay.h"

#include <fmt/format.h>

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "foundation/text/StringTools.h"
#include "online/clients/StaticData.h"
#include "platform/scene/Template.h"
#include "ui/FlowTools.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(RootGameplay, CALL(OnClickOptions), PanelContent, BallStack, Magnifier, Header, PowerPlayMeter,
       Winners, Overlay, Cheats, BingoCard, BackgroundLoader)

namespace {

// Finds a part by its path, even if it is hidden.
SceneObject* FindPart(const SceneObject& root, std::string_view path) {
    SceneObject* part = nullptr;
    for (const std::string_view name : Split(path, '/'))
        if (part = (part ? *part : root).FindDescendant(name); !part)
            break;
    return part;
}

}  // namespace

Routine<> RootGameplay::Load() {
    if (IsLoaded())
        co_return;
    // A part of the scene: its template, its name there and its parent.
    struct Part {
        std::string Template, Name;
        Ref<SceneObject> Parent;
    };
    std::vector<Part> parts{{"BingoGame", "BingoGame", PanelContent},
                            {"BallStack", "BallStack", BallStack},
                            {"BingoSquareMagnifier", "BingoSquareMagnifier", Magnifier},
                            {"GameplayHeader", "GameplayHeader", Header},
                            {"PowerPlayMeter", "PowerPlayMeter", PowerPlayMeter},
                            {"winnerPanel", "WinnerPanel", Winners}};
    for (std::size_t i = 0; i < BingoCard.size(); ++i)
        parts.push_back({"BingoCard", fmt::format("BingoCard_{}", i + 1), BingoCard[i]});

    std::vector<std::string> paths;
    for (const Part& part : parts)
        paths.push_back("Bundles/Gameplay/" + part.Template);
    co_await BingoFlowTools::LoadAssets(paths);

    ResourceFacade& resources = *BingoService::ResourceFacade;
    for (const Part& part : parts)
        if (!resources.Get<Template>("Bundles/Gameplay/" + part.Template))
            throw std::runtime_error("The bundle Gameplay has no " + part.Template +
                                     ".template that can be read");
    for (const Part& part : parts)
        resources.Get<Template>("Bundles/Gameplay/" + part.Template)->Instantiate(*part.Parent).Name =
            part.Name;
    _view.emplace(*this);
}

// Parts can have several variants. Shows those of the layout, and hides what only the previous layout had.
void RootGameplay::LoadLayout(int cardCount) {
    _cardCount = cardCount;
    _screen = Object().Owner().Screen->Size();

    std::vector<Ref<SceneObject>> laidOut;
    // Three cards lie in the layout of four.
    const int rowsOf = cardCount == 3 ? 4 : cardCount;
    for (const BnGameplayLayoutDto& row :
         BingoService::Data->GetGameplayLayout(int(_screen.X), int(_screen.Y), rowsOf)) {
        SceneObject* const part = FindPart(Object(), row.Path);
        if (!part)
            continue;
        part->Position = {row.Px, row.Py};
        part->Scale = {row.Sx, row.Sy};
        part->Rotation = row.Rz;
        part->SetActive(true);
        laidOut.push_back(part);
    }
    for (const Ref<SceneObject>& part : std::exchange(_laidOut, laidOut))
        if (std::ranges::find(laidOut, part) == laidOut.end())
            part->SetActive(false);
}

void RootGameplay::OnFrame() {
    Scene& scene = Object().Owner();
    if (_cardCount == 0 || scene.Screen->Size() == _screen)
        return;
    scene.Touch.Cancel();  // another square may now lie under a finger
    LoadLayout(_cardCount);
}

void RootGameplay::OnClickOptions() {
    BingoService::Screen->PushScreen("Popup_OptionsGameplay");
}

}  // namespace bingo
