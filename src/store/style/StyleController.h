#pragma once
#include "platform/widgets/Widgets.h"
#include "store/style/StyleConfigProvider.h"

namespace bingo {

class ResourceFacade;

// Styles the widgets listed in its template, each by a section of the style:
//
//     <StyleableWidget Widget="Awning" StyleId="store.awning"/>
//     <AssetGroup Root="Decoration" StyleId="store.decoration"/>
//
// A widget keeps the properties that a style doesn't set. An AssetGroup is emptied if the style has no
// decoration for it.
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

    void ApplyStyle(StyleConfigProvider* config, ResourceFacade& resources);  // null changes nothing

  private:
    std::string _styleName = StyleConfigProvider::DefaultStyle;
    std::string _locale;  // the locale of the texts set by the last style
};

}  // namespace bingo
