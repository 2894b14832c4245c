#include "match/display/BingoGameDisplayHandler.h"

#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "foundation/text/StringFormatter.h"
#include "foundation/text/StringTools.h"
#include "match/BingoGame.h"
#include "match/display/RootGameplay.h"

namespace bingo {
namespace {

// Finds the variant of a part that the layout shows, even while the scene is hidden.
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
    for (const Ref<SceneObject>& place : root.BingoCard) {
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
    for (std::size_t id = 0; id < _cards.size(); ++id) {
        if (!_cards[id])
            continue;
        _cards[id]->Object().SetActive(id < game.Cards.size());
        if (id < game.Cards.size())
            _cards[id]->Init(game.Cards[id], magnifier);
    }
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

void BingoGameDisplayHandler::Launch(FlipperFlycon& flycon, Vector2 from, Vector2 to, double seconds,
                                     std::function<void()> onLanded) {
    SceneObject& object = flycon.Object();
    Fly(*_root.Overlay, object, from, to, float(seconds), 0.001F, flycon.ScaleTo,
        [&object, onLanded = std::move(onLanded)] {
            BingoService::Pool->ReturnObject(object);
            if (onLanded)
                onLanded();
        });
}

void BingoGameDisplayHandler::FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite,
                                      double seconds) {
    if (FlipperFlycon* const flycon = GetFlycon()) {
        flycon->ShowBonus(sprite);
        Launch(*flycon, PositionOf(from), PositionOf(to), seconds);
    }
}

void BingoGameDisplayHandler::FlyDaub(MatchPlace from, MatchPlace to, double seconds) {
    if (FlipperFlycon* const flycon = GetFlycon()) {
        flycon->ShowDaub();
        Launch(*flycon, PositionOf(from), PositionOf(to), seconds);
    }
}

void BingoGameDisplayHandler::FlyAddedBall(const BingoSquare& from, int count) {
    if (FlipperFlycon* const flycon = _balls ? GetFlycon() : nullptr) {
        flycon->ShowBall(from.GetValue());
        Launch(*flycon, PositionOf(from), _balls->ballStartPosition->WorldPosition(), 0.8,
               [balls = _balls, count] { balls->ShowAdded(count); });
    }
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
    if (SceneObject* const place = ObjectAt(at))
        SetKicker("+" + Format(quantity), *place);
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

void BingoGameDisplayHandler::RefuseIcon(int index) {
    if (_meter)
        _meter->RefuseIcon(index);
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
            return _balls ? ObjectOf(_balls->FindBall(place.Index)) : nullptr;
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
