#pragma once
#include "app/Events.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// The garden that a player sees first, where its friends make music. It stands in for the map: once he is
// logged in, its buttons take the place of those of the splash.
class WelcomeScreen : public Component {
  public:
    void SetReady(bool isReady = true);

    void OnEnabled() override;
    void OnDisabled() override;

    void OnPlay();
    void OnFriend();    // the button is one of Friends, who each have a note
    void OnCottage();   // plays the other tune
    void OnLanguage();  // the button is named after its locale
    void OnSound();     // the toggle is named after its category

    Ref<SceneObject> Friends, Languages, Sounds;
    Ref<SceneObject> Splash, Controls;

  private:
    void ShowTexts(const OnLanguageSelected& selected);

    bool _isOtherTune = false;
};

}  // namespace bingo
