#pragma once
#include "ui/UIScreenTransitioner.h"

namespace bingo {

// A popup or other screen that covers the game until it is closed, such as the mailbox. ScreenManager stacks
// them and hides all but the top one.
class UIScreen : public Component {
  public:
    std::string RootTemplate = "Root_Popup";  // the UI root that holds it

    const char* ClassName() const { return Fields().Name; }
    bool IsPushed() const { return _isPushed; }
    bool IsOnTop() const { return _isOnTop; }
    bool IsTransitioning() const { return _transitioner && _transitioner->IsTransitioning(); }
    UIScreenTransitioner& Transitioner();

    // Called by the owner of the screen's stack: ScreenManager, or a screen with views of its own.
    void Push();
    void Leave(UIScreen& toScreen);
    void Return(UIScreen& fromScreen);
    void Pop(bool staysBelow = false);  // staysBelow: it is on the stack twice

    // BasePanelDepth is added to the Depth of every panel of the screen, even of panels added later.
    int BasePanelDepth() const { return Object().BaseDepth; }
    void SetBasePanelDepth(int depth) { Object().BaseDepth = depth; }
    int MaxPanelDepth() const;  // 0 without panels

  protected:
    // The screen appears: fill it and subscribe to events here. If this throws, the screen is popped and the
    // exception propagates.
    virtual void OnPush() {}
    virtual void OnLeave(UIScreen& /*toScreen*/) {}     // another screen covers it
    virtual void OnReturn(UIScreen& /*fromScreen*/) {}  // the other screen has closed
    virtual void OnPop() {}                             // it closes, even if OnPush threw

  private:
    Ref<UIScreenTransitioner> _transitioner;
    bool _isPushed = false;
    bool _isOnTop = false;
};

// A screen that the player can close with a button or the back key.
class Popup : public UIScreen {
  public:
    void Close();  // only if it is on top
    virtual void OnBack() { Close(); }

  protected:
    // Closes the popup, then runs the callback, which may show it again. Does nothing once it is closed.
    void CloseAndRun(std::function<void()> callback);
};

}  // namespace bingo
