#pragma once
#include "platform/widgets/Widgets.h"
#include "store/style/StyleConfigProvider.h"

namespace bingo {

class ResourceFacade;

// Dresses the widgets that its template lists, each by a section of the style:
//
//     <StyleableWidget Widget="Awning" StyleId="store.awning"/>
//     <AssetGroup Root="Decoration" StyleId="store.decoration"/>
//
// What a style doesn't name stays as the one before left it.
class StyleController : public Component {
  public:
    struct StyleableWidget {
        Ref<bingo::Widget> Widget;
        std::string StyleId;
    };
    // A place for a decoration.
    struct AssetGroup {
        Ref<SceneObject> Root;
        std::string StyleId;
    };
    List<StyleableWidget> StyleableWidgets;
    List<AssetGroup> AssetGroups;

    void ApplyStyle(StyleConfigProvider* config, ResourceFacade& resources);  // none: nothing changes

  private:
    std::string _styleName = StyleConfigProvider::DefaultStyle;
    std::string _locale;  // of the texts that a style has written
};

}  // namespace bingo
