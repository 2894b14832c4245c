#pragma once
#include <map>

#include "app/scene/IService.h"
#include "foundation/Listening.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/style/StyleConfigProvider.h"

namespace bingo {

// Which look the store wears: the one that its current catalogs name under "style". It fetches them whenever
// those change.
class ServiceStyle : public IService {
  public:
    explicit ServiceStyle(EventBus& eventBus) : _eventBus(eventBus) {}

    void Init() override;
    void Deinit() override;
    bool IsInitialized() const override { return _isInitialized; }
    bool IsAvailable() const override { return _isInitialized; }

    bool IsLoading() const { return _loadCount > 0; }
    const std::string& CurrentStyleName() const { return _currentStyleName; }  // empty: none could be had
    StyleConfigProvider* GetCurrentStyleConfig();                              // none until it is loaded

  private:
    void HandleOnStoreCatalogsChanged(const ServicePurchasing::OnStoreCatalogsChanged&);
    void Choose(const std::string& catalogName, const Value& catalogMeta);
    Routine<> Load();
    Routine<bool> Fetch(std::vector<std::string> fileNames);
    void Read(const std::string& styleName);

    EventBus& _eventBus;

    std::map<std::string, std::string> _wanted;  // each style, and who asked for it
    std::map<std::string, StyleConfigProvider> _styles;
    std::string _currentStyleName;
    int _loadCount = 0;
    bool _isInitialized = false;
    Listening _listening;
};

}  // namespace bingo
