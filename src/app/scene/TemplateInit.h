#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

ENUM(IdentifierType, Tag, Name, Identifier)
ENUM(LocationType, Global, Local)

// Ensures that a template has one instance, however often its own object is created. For that, it looks for
// an existing one by the tag in Identifier, or with Type="Name" by the template's name:
//
//     <Object With="TemplateInit" Template="Builtin/Templates/Roots/Root_Popup" Type="Name"/>
class TemplateInit : public Component {
  public:
    bool Active = true;                            // if false, it does nothing
    std::string Template;                          // its asset path
    std::string Identifier;                        // the tag, or another name than the template's
    IdentifierType Type = IdentifierType::Tag;     // with IdentifierType::Identifier, it finds none
    LocationType Location = LocationType::Global;  // a Local instance is a child of this object
    bool RemoveExisting = false;                   // replaces an existing instance
    bool Persistent = false;                       // a Global instance survives a scene change
    bool IsCreated = false;                        // an instance was found or made

    void OnCreated() override;

  private:
    SceneObject* FindExisting() const;
};

}  // namespace bingo
