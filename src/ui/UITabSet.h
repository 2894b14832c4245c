#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// The button of a tab. It looks open or shut, whether it can be clicked or not.
class UITabGroupButton : public Button {
  public:
    std::string ActiveImage;                       // in place of Image while it is open
    Ref<SceneObject> EnabledGroup, DisabledGroup;  // shown while it is open, and while it is not

    void SetTabActive(bool isActive);  // an open one can't be clicked
    void SetHidden(bool isHidden);

    const std::string& ShownImage() const override;
    bingo::Shade ShownShade() const override { return Shade; }

  private:
    bool _isActive = false;
};

// A tab and what it opens.
struct TabGroup {
    std::string Name;
    Ref<UITabGroupButton> TabButton;
    Ref<SceneObject> Content;
    bool Selectable = true;
    bool Hidden = false;  // its button; it can still be opened by name
};

// Tabs, of which one is open:
//
//     <Object With="UITabSet" StartTabGroup="Treats">
//       <Tab Name="Treats" TabButton="TreatsTab" Content="TreatsPage"/>
//       …
class UITabSet : public Component {
  public:
    List<TabGroup> Tabs;
    std::string StartTabGroup;  // opens when the set is shown and none is open

    // False when there is no such tab, or it is open already or not selectable.
    bool TrySwitchToTabGroup(const std::string& name);
    bool SetLastActiveTab() { return TrySwitchToTabGroup(_lastActiveTabGroup); }
    const std::string& ActiveTabGroup() const { return _activeTabGroup; }

    void SetAllTabsActive(bool isActive);          // all are shown or none, and none counts as the open one
    void SetAllTabButtonsEnabled(bool isEnabled);  // until the next switch
    void SetTabHidden(const std::string& name, bool isHidden);  // not the open one
    void ShowAllTabs();

    void OnCreated() override;
    void OnEnabled() override;

  private:
    void HandleOnTabButtonSelected();

    std::string _activeTabGroup, _lastActiveTabGroup;
};

}  // namespace bingo
