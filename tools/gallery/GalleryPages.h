#pragma once
#include "platform/system/Resources.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// A browser that shows one page at a time. Each page is a template in Templates/Gallery.
class Gallery : public Component {
  public:
    static const std::vector<std::string> Pages;

    static Gallery& Open(Scene& scene, const Pack& builtIn);
    void Show(const std::string& page);
    void ShowNext() { Turn(1); }
    void ShowPrevious() { Turn(-1); }
    const Pack& BuiltIn() const { return *_builtIn; }

    // For pages that show popups.
    static void SetupPopups();
    static void Speak(const std::string& locale);  // sets the language

    Ref<SceneObject> Stage;
    Ref<Label> Title;

  private:
    void Turn(int pages);

    const Pack* _builtIn = nullptr;
    std::size_t _page = 0;
};

}  // namespace bingo
