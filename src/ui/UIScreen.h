#pragma once
#include "ui/UIScreenTransitioner.h"

namespace bingo {

// Something that covers the game until it is closed: the mailbox, a popup. ScreenManager shows it, one over
// the other, and hides those below.
class UIScreen : public Component {
  public:
    std::string RootTemplate = "Root_Popup";  // the UI root in which it lies

    const char* ClassName() const { return Fields().Name; }
    bool IsPushed() const { return _isPushed; }
    bool IsOnTop() const { return _isOnTop; }
    bool IsTransitioning() const { return _transitioner && _transitioner->IsTransitioning(); }
    UIScreenTransitioner& Transitioner();

    // For whoever keeps its stack: the manager, or a screen with views of its own.
    void Push();
    void Leave(UIScreen& toScreen);
    void Return(UIScreen& fromScreen);
    void Pop(bool staysBelow = false);  // it may lie on the stack twice

    // The Depth of its panels counts from the base, also of those that come later.
    int BasePanelDepth() const { return Object().BaseDepth; }
    void SetBasePanelDepth(int depth) { Object().BaseDepth = depth; }
    int MaxPanelDepth() const;  // 0 without panels

  protected:
    // It comes into sight: the place to fill it, and to listen to what changes. When this throws, it goes
    // again, and whoever pushed it hears of it.
    virtual void OnPush() {}
    virtual void OnLeave(UIScreen& /*toScreen*/) {}     // another one lies over it
    virtual void OnReturn(UIScreen& /*fromScreen*/) {}  // and is gone again
    virtual void OnPop() {}                             // it goes, also after an OnPush that threw

  private:
    Ref<UIScreenTransitioner> _transitioner;
    bool _isPushed = false;
    bool _isOnTop = false;
};

// A screen that the player closes, with a button or the back key.
class Popup : public UIScreen {
  public:
    void Close();  // if it is on top
    virtual void OnBack() { Close(); }

  protected:
    // For a button that answers whoever showed the popup. He finds it closed, and may show it again.
    void CloseAndRun(std::function<void()> callback);
};

}  // namespace bingo
