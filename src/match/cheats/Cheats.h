#pragma once
#include "platform/widgets/Controls.h"

namespace bingo {

// A button of the cheat panel. OnActivate and OnDeactivate change the match, but Activate does nothing: no
// build can switch a cheat on.
class CheatBase : public Component {
  public:
    std::string Title;
    bool IsActive() const { return _isActive; }

    void Setup(const std::string& title);
    void Toggle() { _isActive ? Deactivate() : Activate(); }
    void Activate() {}
    void Deactivate();

    virtual void Tick() {}
    virtual void OnStart() {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}

    void OnCreated() override;
    void OnStarted() override;

  protected:
    Ref<Sprite> _sprite;
    bool _isActive = false;

  private:
    Colour _initialColour;
};

// Leaves the room 999 bingos.
class CheatAddMoreBingos : public CheatBase {
  public:
    void OnStart() override { Title = "Extra\nBingos"; }
    void OnActivate() override;
};

// Leaves the room no more bingos.
class CheatRemoveBingos : public CheatBase {
  public:
    void OnStart() override { Title = "Remove\nBingos"; }
    void OnActivate() override;
};

// Stops time. The next ball comes as soon as time goes on.
class CheatPause : public CheatBase {
  public:
    void OnStart() override { Title = "Pause"; }
    void OnActivate() override;
    void OnDeactivate() override;
};

// Switches between the room's own ball speed and four others, each with its colour.
class CheatSpeed : public CheatBase {
  public:
    void OnStart() override { Title = "Speed"; }
    void OnActivate() override;

  private:
    std::size_t _state = 0;
};

// Marks every square as called.
class CheatSquareCalled : public CheatBase {
  public:
    void OnStart() override { Title = "All Called"; }
    void OnActivate() override;
};

}  // namespace bingo
