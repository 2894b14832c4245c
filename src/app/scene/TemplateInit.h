#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

ENUM(IdentifierType, Tag, Name, Identifier)
ENUM(LocationType, Global, Local)

// Ensures that a template has one instance that Type and Identifier can find, however often its own object is
// created:
//
//     <Object With="TemplateInit" Template="Builtin/Templates/Roots/Root_Popup" Type="Name"/>
class TemplateInit : public Component {
  public:
    bool Active = true;                            // if false, it does nothing
    std::string Template;                          // its asset path
    std::string Identifier;                        // the tag or name of the instance
    IdentifierType Type = IdentifierType::Tag;     // how to find an existing instance; Identifier finds none
    LocationType Location = LocationType::Global;  // a Local instance is a child of this object
    bool RemoveExisting = false;                   // replaces an existing instance
    bool Persistent = false;                       // the instance survives a scene change
    bool IsCreated = false;                        // an instance was found or made

    void OnCreated() override;

  private:
    SceneObject* FindExisting() const;
};

}  // namespace bingo
