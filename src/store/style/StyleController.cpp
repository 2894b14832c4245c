#include "store/style/StyleController.h"

#include "app/BingoService.h"
#include "app/ServiceLanguage.h"
#include "app/assets/ResourceFacade.h"
#include "platform/scene/Template.h"
#include "store/StoreTools.h"
#include "ui/ServiceWidgets.h"

namespace bingo {

FIELDS(StyleController::StyleableWidget, Widget, StyleId)
FIELDS(StyleController::AssetGroup, Root, StyleId)
FIELDS(StyleController, StyleableWidgets, AssetGroups)

namespace {

void StyleWidget(Widget& widget, const StyleConfigProvider& style, const std::string& styleId,
                 const std::string& locale) {
    const auto take = [&](const std::string& key, auto& field, const auto& read) {
        const std::optional<std::string> text = style.TryQuery(key);
        if (!text)
            return;
        if (const auto value = read(*text))
            field = *value;
        else
            LogWarning("style " + style.Name + ", " + styleId + ": " + key + " can't be \"" + *text + '"');
    };
    take("depth", widget.Depth, FromText<std::int32_t>);
    if (style.TryQuery("width") || style.TryQuery("height"))
        widget.Size = widget.ShownSize();  // fixes both sides: a missing one would scale with the other
    take("width", widget.Size.X, FromText<float>);
    take("height", widget.Size.Y, FromText<float>);
    take("color", widget.Tint, StoreTools::ReadColour);

    if (auto* const sprite = dynamic_cast<Sprite*>(&widget))
        sprite->Image = style.Query("sprite", sprite->Image);
    auto* const label = dynamic_cast<Label*>(&widget);
    if (const std::optional<std::string> text = style.TryQuery(locale); label && text) {
        label->Caption = *text;
        if (ZLocalize* const ownText = label->Object().Find<ZLocalize>())
            ownText->Key.clear();
    }
}

void Decorate(SceneObject& root, const std::string& asset, ResourceFacade& resources) {
    for (const auto& child : root.Children()) {
        child->SetActive(false);
        child->Destroy();
    }
    const std::optional<std::string> path = asset.empty() ? std::nullopt : StyleConfigProvider::PathOf(asset);
    if (!path)
        return;
    if (const auto decoration = resources.Get<Template>(*path))
        decoration->Instantiate(root).SetActive(true);
    else
        LogWarning("styles: there is no template " + *path + " among the \"assets\"");
}

}  // namespace

void StyleController::ApplyStyle(StyleConfigProvider* config, ResourceFacade& resources) {
    const std::string locale = BingoService::Language->GetLocale();
    if (!config || (config->Name == _styleName && (_locale.empty() || _locale == locale)))
        return;
    _styleName = config->Name;
    _locale = locale;

    for (const StyleableWidget& entry : StyleableWidgets)
        if (entry.Widget && !entry.StyleId.empty() && config->TrySelect(entry.StyleId))
            StyleWidget(*entry.Widget, *config, entry.StyleId, locale);
    for (const AssetGroup& group : AssetGroups)
        if (group.Root && !group.StyleId.empty())
            Decorate(*group.Root, config->TrySelect(group.StyleId) ? config->Query("asset", "") : "",
                     resources);
}

}  // namespace bingo
