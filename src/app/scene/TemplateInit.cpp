#include "app/scene/TemplateInit.h"

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "platform/scene/Template.h"
#include "platform/system/AssetManifest.h"

namespace bingo {

FIELDS(TemplateInit, Active, Template, Identifier, Type, Location, RemoveExisting, Persistent, IsCreated)

void TemplateInit::OnCreated() {
    if (!Active || Template.empty() || IsCreated)
        return;
    if (Type == IdentifierType::Name && Identifier.empty())
        Identifier = AssetManifest(Template).Name;

    SceneObject* instance = FindExisting();
    if (!instance || RemoveExisting) {
        const auto source = BingoService::ResourceFacade->Get<bingo::Template>(Template);
        if (!source)
            return LogWarning("TemplateInit: there is no template " + Template);
        if (instance)
            instance->Destroy();
        instance = &source->Instantiate(Object().Owner().Root);
    }
    IsCreated = true;

    if (Location == LocationType::Local) {
        instance->SetParent(Object());
        instance->Position = {};
        instance->Scale = {1, 1};
    }
    instance->SurvivesSceneChange |= Persistent;
    instance->Name = Identifier;
    if (Type == IdentifierType::Tag)
        instance->Tag = Identifier;
}

SceneObject* TemplateInit::FindExisting() const {
    switch (Type) {
        case IdentifierType::Tag:
            return Object().Owner().FindWithTag(Identifier);
        case IdentifierType::Name:
            return Location == LocationType::Local ? Object().FindChild(Identifier)
                                                   : Object().Owner().Find(Identifier);
        case IdentifierType::Identifier:
            return nullptr;
    }
}

}  // namespace bingo
