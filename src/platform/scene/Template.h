#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

// A description of scene objects in XML:
//
//     <Panel With="MessagePopup" Depth="10">
//       <Label Name="Title" Caption="Hello"/>
//       <Button Name="Ok" Click="OnOk"/>
//       <Use Template="Parts/Price" Position="0,-80" Icon.Image="diamond"/>
//     </Panel>
//
// An element is an object with the component of its name and those of With; its attributes set their fields.
// <Object> has no component of its own. Active="false" hides an object with all that lies on it.
//
// Where two components have a field of the same name, "TweenScale.From" tells them apart. "Icon.Image"
// reaches an object below. What a component lists is put in elements too: those of its field Clips are called
// Clip.
//
// A reference is bound to the object that its attribute names, first among the descendants, then outward up
// to the template's root. Without an attribute it takes the descendant of the field's own name, or stays
// null.
//
// Use puts another template in its place, with attributes and children of its own.
//
// A mistake is reported with its place, and the rest comes up.
class Template {
  public:
    Template(const std::string& file, std::string_view xml);  // throws when it is no XML at all
    SceneObject& Instantiate(SceneObject& parent) const;

    // Where Use finds the others. None when there is no such template.
    using Library = std::function<std::shared_ptr<const Template>(const std::string& name)>;
    static void SetLibrary(Library library);

  private:
    friend struct TemplateElement;
    std::shared_ptr<const TemplateElement> _root;
};

}  // namespace bingo
