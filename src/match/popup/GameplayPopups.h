#pragma once
#include "match/display/MatchPanels.h"
#include "ui/PippetsFeelings.h"
#include "ui/UIScreen.h"

namespace bingo {

// The popups of a match. The player opens the last one; flows show the others.

// Shows the goals during the countdown to the first ball.
class PopupGameplayObjectives : public Popup {
  public:
    void CountdownFinished();
    Ref<Label> LabelTitle, LabelScore;
    Ref<PatternDisplay> Patterns;

  protected:
    void OnPush() override;
};

// Shows whether the match was won.
class PopupGameplayFinish : public Popup {
  public:
    void Init(bool isSuccess);
    Ref<Label> LabelTitle;
    Ref<PippetsFeelings> Pippet;  // optional: without it, the banner has no face

  protected:
    void OnPush() override;
};

// Announces the free daubs for the bingos left over.
class PopupExtraDaub : public Popup {
  public:
    Ref<Label> LabelTitle;

  protected:
    void OnPush() override;
};

// Options during a match, including quitting it.
class PopupOptionsGameplay : public Popup {
  public:
    void EndGame();
    Ref<Label> LabelTitle;

  protected:
    void OnPush() override;
};

}  // namespace bingo
