#pragma once
#include "app/Events.h"
#include "app/ProgressProviders.h"
#include "platform/Controls.h"

namespace bingo {

// Components that follow the services by themselves.

// Writes a text of the localization on the label or button beside it, in the language of the moment.
class ZLocalize : public Component {
  public:
    std::string Key;

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void Localize(const OnLanguageSelected&);
};

// Keeps its object only where the configuration has that value.
class UiConfigToggle : public Component {
  public:
    std::string Key;
    std::string ValueEnabled;
    std::string DefaultValue;  // when the configuration has none

    void OnEnabled() override;
};

// Writes the version of the game on the label beside it.
class UiVersionLabel : public Component {
  public:
    void OnEnabled() override;
};

// Has the progress bar beside it follow what is done.
class UiLoadingProgressBar : public Component {
  public:
    Ref<IProgressProvider> ProgressProvider;  // once it is gone the bar stays as it is

    void OnFrame() override;
};

// Makes the toggle beside it switch the sounds of a category on and off: "Sfx", "Music" or "Voice".
class SoundOptions : public Component {
  public:
    std::string Category;

    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void OnChanged();
};

// Shows less of a UI root, but larger, on devices that are too small for four cards.
class OverrideUIRootSize : public Component {
  public:
    float PhoneHeight = 640;
    float TabletHeight = 900;

    void OnCreated() override;
};

}  // namespace bingo
