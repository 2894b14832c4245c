#pragma once
#include "platform/Controls.h"

namespace bingo {

// A tab and what it opens.
struct TabGroup {
    std::string Name;
    Ref<Button> TabButton;  // its DisabledImage is the look of the open tab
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
    std::string StartTabGroup;

    // False when there is no such tab, or it is open already or not selectable.
    bool TrySwitchToTabGroup(const std::string& name);
    bool SetLastActiveTab() { return TrySwitchToTabGroup(_lastActiveTabGroup); }
    const std::string& ActiveTabGroup() const { return _activeTabGroup; }

    void SetTabHidden(const std::string& name, bool isHidden);  // not the open one

    void OnCreated() override;
    void OnEnabled() override;

  private:
    void OnTabClicked();
    void Show();

    std::string _activeTabGroup, _lastActiveTabGroup;
};

}  // namespace bingo
