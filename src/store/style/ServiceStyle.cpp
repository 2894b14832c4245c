#include "store/style/ServiceStyle.h"

#include "app/BingoService.h"
#include "app/assets/ResourceFacade.h"
#include "store/StoreTools.h"
#include "ui/FlowTools.h"

namespace bingo {

using OnStoreCatalogsChanged = ServicePurchasing::OnStoreCatalogsChanged;
constexpr auto DefaultStyle = StyleConfigProvider::DefaultStyle;

void ServiceStyle::Init() {
    if (std::exchange(_isInitialized, true))
        return;
    _wanted.try_emplace(DefaultStyle, "the store");
    _currentStyleName = DefaultStyle;
    _listening.To(_eventBus.Of<OnStoreCatalogsChanged>(),
                  {this, &ServiceStyle::HandleOnStoreCatalogsChanged});
}

void ServiceStyle::Deinit() {
    _listening.End();
    _isInitialized = false;
}

StyleConfigProvider* ServiceStyle::GetCurrentStyleConfig() {
    const auto style = _styles.find(_currentStyleName);
    return _isInitialized && style != _styles.end() ? &style->second : nullptr;
}

void ServiceStyle::HandleOnStoreCatalogsChanged(const OnStoreCatalogsChanged&) {
    const ServicePurchasing& purchasing = *BingoService::Purchasing;
    _currentStyleName = DefaultStyle;
    Choose(purchasing.CurrentSoftCurrencyCatalogName(), purchasing.CurrentSoftCurrencyCatalogMeta());
    // The style for diamonds wins.
    Choose(purchasing.CurrentHardCurrencyCatalogName(), purchasing.CurrentHardCurrencyCatalogMeta());

    ++_loadCount;
    BingoService::Async->Enqueue([this] { return Load(); }, [this] { --_loadCount; },
                                 [this](const std::exception& error) {
                                     --_loadCount;
                                     LogException(error);
                                 });
}

void ServiceStyle::Choose(const std::string& catalogName, const Value& catalogMeta) {
    const std::string name = StoreTools::GetCatalogMetaValue(catalogMeta, "style");
    if (name.empty() || !StyleConfigProvider::PathOf(name + ".json"))
        return;
    _wanted.try_emplace(name, "catalog " + catalogName);
    _currentStyleName = name;
}

Routine<> ServiceStyle::Load() {
    std::vector<std::string> names, files;
    for (const auto& [name, asker] : _wanted)
        if (!_styles.contains(name)) {
            names.push_back(name);
            files.push_back(name + ".json");
        }
    if (co_await Fetch(files))
        for (const std::string& name : names)
            Read(name);

    files.clear();
    for (auto& [name, style] : _styles) {
        const std::string assets = style.TrySelect("config") ? style.Query("assets", "") : "";
        for (const std::string_view asset : Split(assets, ','))
            if (!Trim(asset).empty())
                files.emplace_back(Trim(asset));
    }
    co_await Fetch(files);
}

// Loads files of the style bundle. If that fails, the store keeps its current look.
Routine<bool> ServiceStyle::Fetch(std::vector<std::string> fileNames) {
    std::vector<std::string> paths;
    for (const std::string& name : fileNames)
        if (const std::optional<std::string> path = StyleConfigProvider::PathOf(name))
            paths.push_back(*path);
    if (co_await BingoFlowTools::LoadAssets(paths))
        co_return true;
    _currentStyleName.clear();
    co_return false;
}

void ServiceStyle::Read(const std::string& styleName) {
    if (_styles.contains(styleName))
        return;  // another load was quicker
    const std::string path = StyleConfigProvider::PathOf(styleName + ".json").value();
    try {
        const auto text = BingoService::ResourceFacade->Get<TextAsset>(path);
        if (!text)
            throw std::runtime_error("there is no such file");
        StyleConfigProvider style;
        style.Name = styleName;
        style.Load(text->Bytes);
        _styles[styleName] = std::move(style);
        BingoService::ResourceFacade->Unload(path);
    } catch (const std::exception& error) {
        LogWarning(_wanted[styleName] + " can't use its style " + path + ": " + error.what());
        if (_currentStyleName == styleName)
            _currentStyleName = styleName == DefaultStyle ? "" : DefaultStyle;
    }
}

}  // namespace bingo
