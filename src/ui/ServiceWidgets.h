#pragma once
#include "app/Events.h"
#include "app/assets/ProgressProviders.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// Components that follow the services by themselves.

// Writes a text of the localization on a label, a button or as the hint of an input, in the language of the
// moment.
class ZLocalize : public Component {
  public:
    std::string Key;          // without one the text stays as it is
    Ref<SceneObject> Target;  // none: its own object

    void Show(std::string key);
    void Localize();  // again
    void OnEnabled() override;

  private:
    void HandleOnLanguageSelected(const OnLanguageSelected&) { Localize(); }
};

// Keeps its object only where the configuration has that value.
class UiConfigToggle : public Component {
  public:
    std::string Key;
    std::string ValueEnabled;
    std::string DefaultValue;  // when the configuration has none

    void OnEnabled() override;
};

// Shows its object while the player is within some bounds, and goes on looking while it is hidden: whenever
// the inventory changes. A bound below 0 is none.
class UiBoundsEnable : public Component {
  public:
    std::int64_t LevelMin = -1, LevelMax = -1;

    void OnCreated() override;

  private:
    virtual bool IsWithinBounds() const = 0;
    void Check(const OnInventoryUpdated&) { Object().SetActive(IsWithinBounds()); }
};

// By how many of an item he owns, and by its level.
class UiItemTxEnable : public UiBoundsEnable {
  public:
    std::int64_t ItemDefId = 0;
    std::int64_t QuantityMin = -1, QuantityMax = -1;

  private:
    bool IsWithinBounds() const override;
};

// By the last room that he has won.
class UiUserLevelEnable : public UiBoundsEnable {
    bool IsWithinBounds() const override;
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

    void SetEmpty() { SetValue(0); }
    void SetFull() { SetValue(1); }
    void OnFrame() override;

  private:
    void SetValue(double value);
};

// Makes the toggle beside it switch the sounds of a category on and off: "Sfx", "Music" or "Voice".
class SoundOptions : public Component {
  public:
    std::string Category;

    void OnEnabled() override;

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
