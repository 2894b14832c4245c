#pragma once
#include "platform/scene/Scene.h"

namespace bingo {

ENUM(IdentifierType, Tag, Name, Identifier)
ENUM(LocationType, Global, Local)

// Sees to it that there is an instance of a template, however often its own object is made:
//
//     <Object With="TemplateInit" Template="Builtin/Templates/Roots/Root_Help" Type="Name"/>
class TemplateInit : public Component {
  public:
    bool Active = true;                            // else it does nothing
    std::string Template;                          // its asset path
    std::string Identifier;                        // the tag or name of the instance
    IdentifierType Type = IdentifierType::Tag;     // by which it is looked for; by Identifier it is not
    LocationType Location = LocationType::Global;  // a Local one lies below this object
    bool RemoveExisting = false;                   // and make a new one
    bool Persistent = false;                       // it survives a change of the scene
    bool IsCreated = false;                        // an instance was found or made

    void OnCreated() override;

  private:
    SceneObject* FindExisting() const;
};

}  // namespace bingo
