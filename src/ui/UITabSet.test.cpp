#include "ui/UITabSet.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class TabSetTest : public SceneTest {
  protected:
    // Returns the names of the open tabs.
    std::string Shown() const {
        std::string shown;
        for (const TabGroup& tab : _tabs.Tabs)
            if (tab.Content->IsActive())
                shown += tab.Name;
        return shown;
    }
    SceneObject& Tab(const char* name) const { return *_object.FindChild(name); }

    SceneObject& _object = Build(R"(
<Object With="UITabSet" StartTabGroup="Treats">
  <Tab Name="Treats" TabButton="T" Content="TreatsPage"/>
  <Tab Name="Boosts" TabButton="B" Content="BoostsPage"/>
  <Tab Name="Later" TabButton="L" Content="LaterPage" Selectable="false"/>
  <UITabGroupButton Image="tab" ActiveImage="tab-on" Name="T" Size="90" Position="-100,0"/>
  <UITabGroupButton Image="tab" ActiveImage="tab-on" Name="B" Size="90" Position="0,0"/>
  <UITabGroupButton Image="tab" ActiveImage="tab-on" Name="L" Size="90" Position="100,0"/>
  <Object Name="TreatsPage"/><Object Name="BoostsPage"/><Object Name="LaterPage"/>
</Object>)");
    UITabSet& _tabs = *_object.Find<UITabSet>();
};

TEST_F(TabSetTest, TapOpensOneTabAtATime) {
    EXPECT_EQ(Shown(), "Treats");
    Tap(Tab("B"));
    EXPECT_EQ(Shown(), "Boosts");
    Tap(Tab("L"));
    EXPECT_EQ(Shown(), "Boosts");

    EXPECT_TRUE(_tabs.SetLastActiveTab());
    EXPECT_EQ(Shown(), "Treats");
    for (const char* name : {"Treats", "boosts", "Later", ""})
        EXPECT_FALSE(_tabs.TrySwitchToTabGroup(name)) << name;

    _object.SetActive(false);  // a tab opened while the set is hidden stays open
    _tabs.TrySwitchToTabGroup("Boosts");
    _object.SetActive(true);
    EXPECT_EQ(Shown(), "Boosts");
}

TEST_F(TabSetTest, HiddenTabOpensOnlyByName) {
    _tabs.SetTabHidden("Treats", true);  // ignored, because the tab is open
    EXPECT_EQ(Tab("T").Alpha, 1);

    _tabs.SetTabHidden("Boosts", true);
    EXPECT_EQ(Tab("B").Alpha, 0);
    Tap(Tab("B"));
    EXPECT_EQ(Shown(), "Treats");
    EXPECT_TRUE(_tabs.TrySwitchToTabGroup("Boosts"));
    _tabs.TrySwitchToTabGroup("Treats");
    EXPECT_FALSE(Tap(Tab("B")));

    _tabs.ShowAllTabs();
    Tap(Tab("B"));
    EXPECT_EQ(Shown(), "Boosts");
}

TEST_F(TabSetTest, DisabledTabsKeepTheirLook) {
    _tabs.SetAllTabButtonsEnabled(false);
    Tap(Tab("B"));
    EXPECT_EQ(Shown(), "Treats");
    EXPECT_EQ(Tab("T").Find<Button>()->ShownImage(), "tab-on");
    EXPECT_EQ(Tab("B").Find<Button>()->ShownImage(), "tab");
    _tabs.SetAllTabButtonsEnabled(true);
    Tap(Tab("B"));
    EXPECT_EQ(Shown(), "Boosts");
}

TEST_F(TabSetTest, StartTabOpensUnlessOneIsActive) {
    Tap(Tab("B"));
    _tabs.SetAllTabsActive(false);
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(_tabs.SetLastActiveTab());
    EXPECT_EQ(Shown(), "Boosts");

    _tabs.SetAllTabsActive(true);
    EXPECT_EQ(Shown(), "TreatsBoostsLater");
    _object.SetActive(false);
    _object.SetActive(true);
    EXPECT_EQ(Shown(), "Treats");
}

}  // namespace bingo
