#pragma once
#include "foundation/fields/Value.h"

namespace bingo {

class BingoPreferences;
class TamperProofing;

// The saved state of a player's offers: properties of each type, and the catalogs that have expired for good.
// Stored in the preferences and signed for the user. Edited data, or data of another user, is discarded.
class PurchaseOfferUserState {
  public:
    static constexpr auto PrefsKey_OfferUserState = "offerUserState";
    static constexpr auto PrefsKey_OfferUserExpired = "offerUserExpired";

    PurchaseOfferUserState(BingoPreferences& preferences, const TamperProofing& signer)
        : _preferences(preferences), _signer(signer) {}

    void LoadState(const std::string& userId);  // also loads the expired catalogs
    void SaveState();                           // if anything has changed
    bool IsDirty() const { return _isDirty; }

    // A value that is missing or has another type is returned as empty, 0 or absent.
    std::string GetText(std::string_view offerType, std::string_view property) const;
    int GetCount(std::string_view offerType, std::string_view property) const;
    std::optional<Date> GetDate(std::string_view offerType, std::string_view property) const;
    void UpdateValue(const std::string& offerType, const std::string& property, Value value);
    void ClearOffer(std::string_view offerType);

    void AddToExpired(const std::string& catalogName);
    bool HasExpired(std::string_view catalogName) const;

  private:
    template <class T>
    bool Recover(const char* key, T& saved) const;
    Value Get(std::string_view offerType, std::string_view property) const;

    BingoPreferences& _preferences;
    const TamperProofing& _signer;
    std::string _userId;
    Map<std::string, Map<std::string, Value>> _state;
    List<std::string> _expired;
    bool _isDirty = false;
};

}  // namespace bingo
