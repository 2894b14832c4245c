#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// The button of a tab. Its look depends on whether the tab is open, not on IsClickable.
class UITabGroupButton : public Button {
  public:
    std::string ActiveImage;                       // replaces Image while the tab is open
    Ref<SceneObject> EnabledGroup, DisabledGroup;  // shown while the tab is open, and while it is closed

    void SetTabActive(bool isActive);  // the button of an open tab isn't clickable
    void SetHidden(bool isHidden);

    const std::string& ShownImage() const override;
    bingo::Shade ShownShade() const override { return Shade; }

  private:
    bool _isActive = false;
};

// A tab, with its button and its content.
struct TabGroup {
    std::string Name;
    Ref<UITabGroupButton> TabButton;
    Ref<SceneObject> Content;
    bool Selectable = true;
    bool Hidden = false;  // hides the button; the tab can still be opened by name
};

// A set of tabs, one of them open:
//
//     <Object With="UITabSet" StartTabGroup="Treats">
//       <Tab Name="Treats" TabButton="TreatsTab" Content="TreatsPage"/>
//       …
class UITabSet : public Component {
  public:
    List<TabGroup> Tabs;
    std::string StartTabGroup;  // opens when the set is shown without an active tab

    // Opens a tab. Returns false if there is no such tab, or if it is already open or not selectable.
    bool TrySwitchToTabGroup(const std::string& name);
    bool SetLastActiveTab() { return TrySwitchToTabGroup(_lastActiveTabGroup); }
    const std::string& ActiveTabGroup() const { return _activeTabGroup; }

    void SetAllTabsActive(bool isActive);          // shows all tabs or none; ActiveTabGroup is then empty
    void SetAllTabButtonsEnabled(bool isEnabled);  // until the next switch
    void SetTabHidden(const std::string& name, bool isHidden);  // no effect on the open tab
    void ShowAllTabs();

    void OnCreated() override;
    void OnEnabled() override;

  private:
    void HandleOnTabButtonSelected();

    std::string _activeTabGroup, _lastActiveTabGroup;
};

}  // namespace bingo
