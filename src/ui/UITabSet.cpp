#include "ui/UITabSet.h"

#include <algorithm>
#include <utility>

namespace bingo {

FIELDS(UITabGroupButton, BASE(Button), ActiveImage, EnabledGroup, DisabledGroup)
FIELDS(TabGroup, Name, TabButton, Content, Selectable, Hidden)
FIELDS(UITabSet, Tabs, StartTabGroup)

namespace {

void Show(const TabGroup& tab, bool isActive) {
    if (tab.TabButton) {
        tab.TabButton->SetTabActive(isActive);
        tab.TabButton->SetHidden(tab.Hidden);
    }
    if (tab.Content)
        tab.Content->SetActive(isActive);
}

}  // namespace

void UITabGroupButton::SetTabActive(bool isActive) {
    _isActive = isActive;
    IsClickable = !isActive;
    if (EnabledGroup)
        EnabledGroup->SetActive(isActive);
    if (DisabledGroup)
        DisabledGroup->SetActive(!isActive);
}

void UITabGroupButton::SetHidden(bool isHidden) {
    IsTouchable = !isHidden;
    Object().Alpha = isHidden ? 0 : 1;
}

const std::string& UITabGroupButton::ShownImage() const {
    return _isActive && !ActiveImage.empty() ? ActiveImage : Image;
}

bool UITabSet::TrySwitchToTabGroup(const std::string& name) {
    const auto chosen = std::ranges::find(Tabs, name, &TabGroup::Name);
    if (name.empty() || chosen == Tabs.end() || !chosen->Selectable || name == _activeTabGroup)
        return false;
    _lastActiveTabGroup = std::exchange(_activeTabGroup, name);
    for (const TabGroup& tab : Tabs)
        Show(tab, &tab == &*chosen);
    return true;
}

void UITabSet::SetAllTabsActive(bool isActive) {
    _lastActiveTabGroup = std::exchange(_activeTabGroup, {});
    for (const TabGroup& tab : Tabs)
        Show(tab, isActive);
}

void UITabSet::SetAllTabButtonsEnabled(bool isEnabled) {
    for (const TabGroup& tab : Tabs)
        if (tab.TabButton)
            tab.TabButton->IsClickable = isEnabled;
}

void UITabSet::SetTabHidden(const std::string& name, bool isHidden) {
    const auto tab = std::ranges::find(Tabs, name, &TabGroup::Name);
    if (tab == Tabs.end() || name == _activeTabGroup)
        return;
    tab->Hidden = isHidden;
    if (tab->TabButton)
        tab->TabButton->SetHidden(isHidden);
}

void UITabSet::ShowAllTabs() {
    for (TabGroup& tab : Tabs) {
        tab.Hidden = false;
        if (tab.TabButton)
            tab.TabButton->SetHidden(false);
    }
}

void UITabSet::OnCreated() {
    for (const TabGroup& tab : Tabs) {
        if (&tab != &*std::ranges::find(Tabs, tab.Name, &TabGroup::Name))
            LogWarning(Object().Name + " has a second tab called \"" + tab.Name + "\"; it never opens");
        else if (tab.TabButton)
            tab.TabButton->Click.Add({this, &UITabSet::HandleOnTabButtonSelected});
    }
}

void UITabSet::OnEnabled() {
    if (_activeTabGroup.empty() && !TrySwitchToTabGroup(StartTabGroup))
        for (const TabGroup& tab : Tabs)
            Show(tab, false);
}

void UITabSet::HandleOnTabButtonSelected() {
    for (const TabGroup& tab : Tabs)
        if (tab.TabButton.Get() == Button::Clicked())
            TrySwitchToTabGroup(tab.Name);
}

}  // namespace bingo
