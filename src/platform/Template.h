#pragma once
#include "platform/Scene.h"

namespace bingo {

// A description of scene objects in XML:
//
//     <Panel With="MessagePopup" Depth="10">
//       <Label Name="Title" Caption="Hello"/>
//       <Button Name="Ok" Click="OnOk"/>
//     </Panel>
//
// An element is an object with the component of its name and those of With; its attributes set their fields.
// A reference is bound to the object that its attribute names, first among the descendants, then outward up
// to the template's root. Without an attribute it takes the descendant of the field's own name, or stays
// null. A mistake is reported with its place, and the rest comes up.
class Template {
  public:
    Template(const std::string& file, std::string_view xml);  // throws when it is no XML at all
    SceneObject& Instantiate(SceneObject& parent) const;

  private:
    std::shared_ptr<const TemplateElement> _root;
};

}  // namespace bingo
