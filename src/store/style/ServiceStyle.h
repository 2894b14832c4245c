#pragma once
#include <map>

#include "app/scene/IService.h"
#include "foundation/Listening.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/style/StyleConfigProvider.h"

namespace bingo {

// The current look of the store. Its catalogs name a style in their metadata, under "style". Loads styles
// when the catalogs change.
class ServiceStyle : public IService {
  public:
    explicit ServiceStyle(EventBus& eventBus) : _eventBus(eventBus) {}

    void Init() override;
    void Deinit() override;
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    bool IsLoading() const { return _loadCount > 0; }
    // Empty if a style's files couldn't be loaded, the default if the chosen style is invalid.
    const std::string& CurrentStyleName() const { return _currentStyleName; }
    StyleConfigProvider* GetCurrentStyleConfig();  // null unless it is loaded

  private:
    void HandleOnStoreCatalogsChanged(const ServicePurchasing::OnStoreCatalogsChanged&);
    void Choose(const std::string& catalogName, const Value& catalogMeta);
    Routine<> Load();
    Routine<bool> Fetch(std::vector<std::string> fileNames);
    void Read(const std::string& styleName);

    EventBus& _eventBus;

    std::map<std::string, std::string> _wanted;  // the styles to load, and who asked for each
    std::map<std::string, StyleConfigProvider> _styles;
    std::string _currentStyleName;
    int _loadCount = 0;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
