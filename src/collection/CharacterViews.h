#pragma once
#include "ui/UIScreen.h"

namespace bingo {

class CharacterAvatar;
class CharacterDisplayMaster;
class CollectionItemStrip;
class PowerPlayIcon;
class UITabSet;

// The views of which both collection windows are made. They only read: the wheel spins, and popups rescue and
// buy. Each finds its CollectionWindow above itself.

// The characters, in one CharacterList or in one for each tab. A tap leads to the progress of one.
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

// What a character's rescue needs, where that is won, and what it brings: Parts/CharacterProgress.
class CollectionCharacterProgress : public UIScreen {
  public:
    Ref<CharacterAvatar> Avatar;
    Ref<Label> LabelName, LabelPowerPlay, LabelWheel, LabelReward;
    Ref<Label> LabelPowerPlayTitle;  // without one, the description follows it in the same label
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

// A character's whole figure and his story: Parts/CharacterInfo.
class CollectionCharacterInfo : public UIScreen {
  public:
    Ref<SceneObject> PanelCharacter;
    Ref<Label> LabelName, LabelBreed, LabelInfo, LabelBreedInfo;

    // The two texts tell how to rescue him until that is done, and then he comes to life. Else they always
    // tell his story, and he stands still.
    bool HintsUntilRescued = true;

    void Show(std::int64_t characterId);
    void Back();

  private:
    Ref<CharacterDisplayMaster> _figure;
};

}  // namespace bingo
