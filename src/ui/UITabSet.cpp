#include "ui/UITabSet.h"

#include <algorithm>

namespace bingo {

FIELDS(TabGroup, Name, TabButton, Content, Selectable, Hidden)
FIELDS(UITabSet, Tabs, StartTabGroup)

void UITabSet::OnCreated() {
    for (const TabGroup& tab : Tabs)
        if (tab.TabButton)
            tab.TabButton->Click.Add({this, &UITabSet::OnTabClicked});
}

void UITabSet::OnEnabled() {
    if (_activeTabGroup.empty() && !TrySwitchToTabGroup(StartTabGroup))
        Show();
}

void UITabSet::OnTabClicked() {
    for (const TabGroup& tab : Tabs)
        if (tab.TabButton && tab.TabButton.Get() == Button::Clicked())
            return void(TrySwitchToTabGroup(tab.Name));
}

bool UITabSet::TrySwitchToTabGroup(const std::string& name) {
    const auto tab = std::ranges::find(Tabs, name, &TabGroup::Name);
    if (tab == Tabs.end() || !tab->Selectable || name == _activeTabGroup)
        return false;
    _lastActiveTabGroup = std::exchange(_activeTabGroup, name);
    Show();
    return true;
}

void UITabSet::SetTabHidden(const std::string& name, bool isHidden) {
    const auto tab = std::ranges::find(Tabs, name, &TabGroup::Name);
    if (tab == Tabs.end() || name == _activeTabGroup)
        return;
    tab->Hidden = isHidden;
    Show();
}

void UITabSet::Show() {
    for (const TabGroup& tab : Tabs) {
        const bool isActive = tab.Name == _activeTabGroup;
        if (tab.TabButton) {
            tab.TabButton->IsClickable = !isActive && !tab.Hidden;
            tab.TabButton->Object().Alpha = tab.Hidden ? 0 : 1;
        }
        if (tab.Content)
            tab.Content->SetActive(isActive);
    }
}

}  // namespace bingo
