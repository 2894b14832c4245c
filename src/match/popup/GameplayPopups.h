#pragma once
#include "match/display/MatchPanels.h"
#include "ui/PippetsFeelings.h"
#include "ui/UIScreen.h"

namespace bingo {

// What a match says to its player. The flows show these, and close all but the last by themselves.

// What is to be done, while it counts down to the first ball.
class PopupGameplayObjectives : public Popup {
  public:
    void CountdownFinished();
    Ref<Label> LabelTitle, LabelScore;
    Ref<PatternDisplay> Patterns;

  protected:
    void OnPush() override;
};

// Whether it was done.
class PopupGameplayFinish : public Popup {
  public:
    void Init(bool isSuccess);
    Ref<Label> LabelTitle;
    Ref<PippetsFeelings> Pippet;  // none: the banner has no face

  protected:
    void OnPush() override;
};

// The bingos that are left become daubs.
class PopupExtraDaub : public Popup {
  public:
    Ref<Label> LabelTitle;

  protected:
    void OnPush() override;
};

// What the player may change on his way, also his mind.
class PopupOptionsGameplay : public Popup {
  public:
    void EndGame();
    Ref<Label> LabelTitle;

  protected:
    void OnPush() override;
};

}  // namespace bingo
