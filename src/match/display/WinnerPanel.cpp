#include "match/display/WinnerPanel.h"

#include <fmt/format.h>

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "match/BingoGame.h"
#include "ui/Placement.h"

namespace bingo {

FIELDS(WinnerAvatarSquare, Icon, Face, Placeholder, numberLabel, Moves)
FIELDS(WinnerPanelManager, grid, Drag, numberOfStartingAvatars, scrollDownSpeed, Pictures)

void WinnerAvatarSquare::SetPlacement(int placement) {
    numberLabel->Caption = FormatPlacement(placement);
}

void WinnerAvatarSquare::SetAvatarPlaceholder() {
    Icon->Object().SetActive(false);
    Placeholder->SetActive(true);
}

void WinnerAvatarSquare::Arrive() {
    Icon->Object().SetActive(true);
    Placeholder->SetActive(false);
    Moves->Play();
    if (Object().IsActive())
        BingoService::Pool->SetObject("vfx_winners", Object());
}

void WinnerPanelManager::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnBingoCalled>(), {this, &WinnerPanelManager::OnCalled});
}

void WinnerPanelManager::InitGameplay(const BingoGame&) {
    _squares.clear();
    _bingoCount = 0;
    for (int i = 0; i < numberOfStartingAvatars; ++i)
        AddSquare();
    ScrollToLatest();
}

void WinnerPanelManager::OnFrame() {
    const float height = 2 * grid->Object().Position.Y + grid->Cell.Y;
    if (std::exchange(Drag->Object().Find<Panel>()->ClipSize.Y, height) != height)
        ScrollToLatest();
}

void WinnerPanelManager::AddSquare() {
    SceneObject* const object = BingoService::Pool->SetObject("winnerAvatar", grid->Object());
    if (!object)
        return;
    WinnerAvatarSquare& square = *object->Find<WinnerAvatarSquare>();
    _squares.push_back(&square);
    object->Name = fmt::format("{:010}", _squares.size());
    square.SetPlacement(int(_squares.size()));
    square.SetAvatarPlaceholder();
    grid->Reposition();
}

// Scrolls the latest winner into view, to the middle if possible.
void WinnerPanelManager::ScrollToLatest() {
    const int shownCount = int(Drag->Bounds().Height / grid->Cell.Y);
    const int above = std::max(_bingoCount - 1 - shownCount / 2, 0);
    Spring::Begin(Drag->Object(), {0, float(above) * grid->Cell.Y}, scrollDownSpeed);
}

void WinnerPanelManager::OnCalled(const OnBingoCalled& call) {
    for (int i = 0; i < (call.IsUser ? call.BingoCount : 1); ++i) {
        const int place = _bingoCount++;
        if (place >= std::ssize(_squares))
            AddSquare();
        if (place >= std::ssize(_squares))
            return;
        WinnerAvatarSquare& square = *_squares[place];
        Pictures.Show(call, place, *square.Icon, *square.Face);
        square.Arrive();
    }
    if (_bingoCount >= std::ssize(_squares) &&
        BingoService::Game->BingoGameStatsHandler.BingoCounter.HasRemaining())
        AddSquare();  // for the next winner
    ScrollToLatest();
    BingoService::Audio->PlaySfx(AudioDefs::WINNERS_PANEL_SCROLL);
}

}  // namespace bingo
