#include "match/display/BingoGameDisplayHandler.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/SceneObjectPool.h"
#include "foundation/StringFormatter.h"
#include "foundation/StringTools.h"
#include "match/BingoGame.h"
#include "match/display/RootGameplay.h"

namespace bingo {
namespace {

// The one of several that the layout has, whether the scene is shown or not.
template <class T>
T* FindShown(const SceneObject& root) {
    for (T* const found : root.FindAllBelow<T>())
        if (found->Object().IsSelfActive())
            return found;
    return nullptr;
}

SceneObject* ObjectOf(const Component* component) {
    return component ? &component->Object() : nullptr;
}

}  // namespace

BingoGameDisplayHandler::BingoGameDisplayHandler(RootGameplay& root)
    : _root(root), _meter(root.Object().FindBelow<PowerPlayMeterDisplay>()) {
    for (const Ref<SceneObject>& place : root.BingoCards) {
        _cards.push_back(place->FindBelow<BingoCardDisplay>());
        if (_cards.back())
            _cards.back()->InitSquares();
    }
}

// --- The match ---

IBingoCardDisplay& BingoGameDisplayHandler::Card(int cardId) {
    if (BingoCardDisplay* const card = _cards.at(cardId))
        return *card;
    return SilentCard;
}

void BingoGameDisplayHandler::InitGameplay(const BingoGame& game) {
    BingoService::Pool->ReturnAllByGroup(BingoSceneObjectPoolGroup::Gameplay);
    _root.LoadLayout(int(game.Cards.size()));
    _balls = FindShown<BallStackDisplay>(_root.Object());
    BingoSquarePopup* const magnifier = _root.Object().FindBelow<BingoSquarePopup>();
    if (magnifier)
        magnifier->Hide();
    for (BingoCard& card : game.Cards)
        if (BingoCardDisplay* const display = _cards[card.Id])
            display->Init(card, magnifier);
    for (IMatchPanel* const panel : _root.Object().FindAllBelow<IMatchPanel>())
        panel->InitGameplay(game);
}

// --- Balls ---

void BingoGameDisplayHandler::InsertBall(const BingoBall& ball) {
    if (_balls)
        _balls->Insert(ball);
    if (ball.Type != BallType::Bonus)
        for (BingoCardDisplay* const card : _cards)
            if (card)
                card->SetNewestBall(ball.Value);
}

void BingoGameDisplayHandler::MoveBall(const BingoBall& ball, int place) {
    if (_balls)
        _balls->Move(ball, place);
}

void BingoGameDisplayHandler::KickBall(const BingoBall& ball) {
    if (_balls)
        _balls->Kick(ball);
}

void BingoGameDisplayHandler::UseBall(const BingoBall& ball) {
    if (_balls)
        _balls->Use(ball);
}

// --- Flights and effects ---

FlipperFlycon* BingoGameDisplayHandler::TakeFlycon() {
    SceneObject* const flycon = BingoService::Pool->SetObject("FlipperFlycon", *_root.Overlay, false);
    return flycon ? flycon->Find<FlipperFlycon>() : nullptr;
}

void BingoGameDisplayHandler::FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite,
                                      double seconds) {
    if (FlipperFlycon* const flycon = TakeFlycon()) {
        flycon->ShowBonus(sprite);
        flycon->Fly(PositionOf(from), PositionOf(to), float(seconds));
    }
}

void BingoGameDisplayHandler::FlyDaub(MatchPlace from, MatchPlace to, double seconds) {
    if (FlipperFlycon* const flycon = TakeFlycon()) {
        flycon->ShowDaub();
        flycon->Fly(PositionOf(from), PositionOf(to), float(seconds));
    }
}

void BingoGameDisplayHandler::FlyAddedBall(const BingoSquare& from, int count) {
    FlipperFlycon* const flycon = TakeFlycon();
    if (!flycon || !_balls)
        return;
    flycon->ShowBall(from.GetValue());
    flycon->Fly(PositionOf(from), _balls->ballStartPosition->WorldPosition(), 1);
    ShowKicker(from, count);
}

void BingoGameDisplayHandler::ShowEffect(MatchPlace at, std::string_view effect) {
    SceneObject* const place = ObjectAt(at);
    if (!place)
        return;
    if (ToLower(effect).starts_with("vfx"))
        BingoService::Pool->SetObject(effect, *place);
    else if (SceneObject* const burst = BingoService::Pool->SetObject("VFX_Burst", *place, false)) {
        burst->FindBelow<Particles>()->Images = effect;  // the name of a picture
        burst->SetActive(true);
    }
}

void BingoGameDisplayHandler::ShowKicker(MatchPlace at, int quantity) {
    SceneObject* const place = ObjectAt(at);
    SceneObject* const kicker =
        place ? BingoService::Pool->SetObject("FlipperCommons.GOLD", *place) : nullptr;
    if (kicker)
        kicker->FindBelow<Label>()->Caption = "+" + Format(quantity);
}

// --- Power plays ---

void BingoGameDisplayHandler::ShowCompleted() {
    if (_meter)
        _meter->ShowCompleted();
}

void BingoGameDisplayHandler::NudgeIcon(int index) {
    if (PowerPlayMeterIconDisplay* const icon = _meter ? _meter->GetIcon(index) : nullptr)
        icon->ShowNotification();
}

void BingoGameDisplayHandler::CancelIcon(int index) {
    if (PowerPlayMeterIconDisplay* const icon = _meter ? _meter->GetIcon(index) : nullptr)
        icon->OnCancelled();
}

// --- Sounds ---

void BingoGameDisplayHandler::PlaySfx(const char* audioId) {
    BingoService::Audio->PlaySfx(audioId);
}

void BingoGameDisplayHandler::PlayVoice(const char* audioIdSuffix) {
    BingoService::Audio->PlayVoice(audioIdSuffix);
}

// --- Places ---

SceneObject* BingoGameDisplayHandler::ObjectAt(MatchPlace place) {
    BingoCardDisplay* const card = _cards.at(place.Card);
    switch (place.Where) {
        case MatchPlace::Square:
            return card ? &card->GetSquare(place.Index) : nullptr;
        case MatchPlace::BingoButton:
            return card ? ObjectOf(card->GetButton()) : nullptr;
        case MatchPlace::Ball:
            return _balls ? _balls->GetBall(place.Index) : nullptr;
        case MatchPlace::MeterIcon:
            return _meter ? ObjectOf(_meter->GetIcon(place.Index)) : nullptr;
        case MatchPlace::Heat:
            return _meter ? _meter->PanelTargetHeat.Get() : nullptr;
        case MatchPlace::Currency:
            return _meter ? _meter->PanelTargetCurrency.Get() : nullptr;
        case MatchPlace::StarMeter:
            return ObjectOf(FindShown<StarMeter>(_root.Object()));
        case MatchPlace::BingosLeft:
            return ObjectOf(FindShown<BingosLeft>(_root.Object()));
        default:
            return nullptr;
    }
}

Vector2 BingoGameDisplayHandler::PositionOf(MatchPlace place) {
    const SceneObject* const object = ObjectAt(place);
    return object ? object->WorldPosition() : Vector2();
}

}  // namespace bingo
