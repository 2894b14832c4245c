#pragma once
#include "app/Events.h"
#include "app/assets/ProgressProviders.h"
#include "platform/widgets/Controls.h"

namespace bingo {

// Components that connect widgets to the language, the configuration, the inventory and so on.

// Shows a localized text on a label or a button, or as the hint of an input. Follows the language.
class ZLocalize : public Component {
  public:
    std::string Key;          // if empty, the text stays as it is
    Ref<SceneObject> Target;  // by default its own object

    void Show(std::string key);
    void Localize();  // updates the text
    void OnEnabled() override;

  private:
    void HandleOnLanguageSelected(const OnLanguageSelected&) { Localize(); }
};

// Hides its object unless the configuration has ValueEnabled for Key.
class UiConfigToggle : public Component {
  public:
    std::string Key;
    std::string ValueEnabled;
    std::string DefaultValue;  // if the configuration has no such key

    void OnEnabled() override;
};

// Shows its object only while a value of the player, such as the level, is within bounds. Checks whenever the
// inventory changes, even while hidden. A negative bound means no limit.
class UiBoundsEnable : public Component {
  public:
    std::int64_t LevelMin = -1, LevelMax = -1;

    void OnCreated() override;

  private:
    virtual bool IsWithinBounds() const = 0;
    void Check(const OnInventoryUpdated&) { Object().SetActive(IsWithinBounds()); }
};

// Shows its object while the player's quantity and level of an item are within bounds.
class UiItemTxEnable : public UiBoundsEnable {
  public:
    std::int64_t ItemDefId = 0;
    std::int64_t QuantityMin = -1, QuantityMax = -1;

  private:
    bool IsWithinBounds() const override;
};

// Shows its object while the highest room won is within LevelMin and LevelMax.
class UiUserLevelEnable : public UiBoundsEnable {
    bool IsWithinBounds() const override;
};

// Shows the version of the game on the label of its object.
class UiVersionLabel : public Component {
  public:
    void OnEnabled() override;
};

// Shows the progress of a provider on the progress bar of its object.
class UiLoadingProgressBar : public Component {
  public:
    Ref<IProgressProvider> ProgressProvider;  // the bar keeps its value when the provider is destroyed

    void SetEmpty() { SetValue(0); }
    void SetFull() { SetValue(1); }
    void OnFrame() override;

  private:
    void SetValue(double value);
};

// Lets the toggle of its object mute a category of sounds: "Sfx", "Music" or "Voice".
class SoundOptions : public Component {
  public:
    std::string Category;

    void OnEnabled() override;

  private:
    void OnChanged();
};

// Makes the UI larger on devices that are too small for four cards than on others, so that less of it fits.
class OverrideUIRootSize : public Component {
  public:
    float PhoneHeight = 640;
    float TabletHeight = 900;

    void OnCreated() override;
};

}  // namespace bingo
