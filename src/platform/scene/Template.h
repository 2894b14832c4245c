#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

// A description of scene objects in XML:
//
//     <Panel With="QuitPopup" Depth="10">
//       <Label Name="Question" Caption="Leave the garden?"/>
//       <Button Name="Yes" Click="OnYes"/>
//       <Use Template="Parts/Store/Amount" Position="0,-80" Icon.Image="diamond"/>
//     </Panel>
//
// Each element makes an object. Its tag and With name the components, and its attributes set their fields.
// <Object> has no component of its own. Active="false" hides an object and everything below it.
//
// If two components have a field of the same name, "TweenScale.From" picks one. "Icon.Image" sets a field of
// the object Icon below. Items of a component's list are elements too: <Clip> adds to its field Clips.
//
// A Ref is bound to the object that its attribute names, searched first among the descendants, then outwards
// up to the root of the outermost template. Without an attribute it is bound to the descendant named like the
// field, if any.
//
// <Use> inserts another template, with attributes and children of its own.
//
// Mistakes are logged with file and line, and the rest is still built.
class Template {
  public:
    Template(const std::string& file, std::string_view xml);  // throws if the XML can't be parsed
    SceneObject& Instantiate(SceneObject& parent) const;

    // Finds the templates for <Use>. Returns null if there is none of that name.
    using Library = std::function<std::shared_ptr<const Template>(const std::string& name)>;
    static void SetLibrary(Library library);

  private:
    friend struct TemplateElement;
    std::shared_ptr<const TemplateElement> _root;
};

}  // namespace bingo
