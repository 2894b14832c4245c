#pragma once
#include "ui/UIScreen.h"

namespace bingo {

class CharacterAvatar;
class CharacterDisplayMaster;
class CollectionItemStrip;
class PowerPlayIcon;
class UITabSet;

// The views of both collection windows. They only display: the wheel spins, and popups rescue and buy. A view
// finds its CollectionWindow among the objects above it.

// The characters, in one CharacterList or in one for each tab. A tap shows the character's progress or, if
// LeadsToWheel, its wheel.
class CollectionCharacterSelect : public UIScreen {
  public:
    Ref<UITabSet> Tabs;  // may be missing
    bool LeadsToWheel = false;

    void RewindLists();

  protected:
    void OnPush() override;

  private:
    void HandleSelected(std::int64_t characterId);
};

// What a character's rescue needs and brings, and where to win the items: Parts/CharacterProgress.
class CollectionCharacterProgress : public UIScreen {
  public:
    Ref<CharacterAvatar> Avatar;
    Ref<Label> LabelName, LabelPowerPlay, LabelWheel, LabelReward;
    Ref<Label> LabelPowerPlayTitle;  // may be missing: then LabelPowerPlay shows both texts
    Ref<PowerPlayIcon> IconPowerPlay;
    Ref<CollectionItemStrip> Items;
    Ref<SceneObject> PanelReward, ButtonSpin;

    void Show(std::int64_t characterId);
    void SelectSpin();
    void SelectInfo();
    void SelectBack();

  protected:
    void OnReturn(UIScreen&) override { Show(_characterId); }

  private:
    std::int64_t _characterId = 0;
};

// A character's full figure and its story: Parts/CharacterInfo.
class CollectionCharacterInfo : public UIScreen {
  public:
    Ref<SceneObject> PanelCharacter;
    Ref<Label> LabelName, LabelBreed, LabelInfo, LabelBreedInfo;

    // If true, the texts explain the rescue until it is done, and the figure moves afterwards. If false, they
    // always tell the character's story, and the figure stands still.
    bool HintsUntilRescued = true;

    void Show(std::int64_t characterId);
    void Back();

  private:
    Ref<CharacterDisplayMaster> _figure;
};

}  // namespace bingo
