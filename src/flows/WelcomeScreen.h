#pragma once
#include "app/Events.h"
#include "app/assets/ProgressProviders.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// The garden that a player sees first, where its friends make music. A bar shows how much of the game is
// there; when it is ready, the buttons take its place.
class WelcomeScreen : public Component {
  public:
    void SetReady();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void OnPlay();
    void OnFriend();    // the button is one of Friends, who each have a note
    void OnCottage();   // plays the other tune
    void OnLanguage();  // the button is named after its locale
    void OnSound();     // the toggle is named after its category

    Ref<SceneObject> Friends, Languages, Sounds;
    Ref<SceneObject> Loading, Controls;

  private:
    void ShowTexts(const OnLanguageSelected& selected);
    void Follow(const std::shared_ptr<const CallStatus>& download);

    CallStatusProgressProvider _downloads;
    LaggingProgressProvider _progress{_downloads};  // hides that more downloads are still to come
    bool _isOtherTune = false;
};

}  // namespace bingo
