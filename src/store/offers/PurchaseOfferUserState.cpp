#include "store/offers/PurchaseOfferUserState.h"

#include "app/settings/BingoPreferences.h"
#include "online/request/TamperProofing.h"
#include "store/StoreTools.h"

namespace bingo {

template <class T>
bool PurchaseOfferUserState::Recover(const char* key, T& saved) const {
    const bool isValid = _signer.TryRecover(_preferences.Get<Text>(key, ""), _userId, saved);
    if (!isValid)
        saved.Clear(false);
    return isValid;
}

// Reads both parts before writing either, so that a damaged state doesn't revive expired offers.
void PurchaseOfferUserState::LoadState(const std::string& userId) {
    _userId = userId;
    _isDirty = !Recover(PrefsKey_OfferUserState, _state);
    Recover(PrefsKey_OfferUserExpired, _expired);
    SaveState();
}

// Writes the expired catalogs first: if the game is killed in between, no expired offer begins anew.
void PurchaseOfferUserState::SaveState() {
    if (!std::exchange(_isDirty, false))
        return;
    _preferences.Set(PrefsKey_OfferUserExpired, _signer.Sign(_expired, _userId));
    _preferences.Set(PrefsKey_OfferUserState, _signer.Sign(_state, _userId));
}

Value PurchaseOfferUserState::Get(std::string_view offerType, std::string_view property) const {
    const auto* const record = _state.Find(offerType);
    const Value* const value = record ? record->Find(property) : nullptr;
    return value ? *value : Value();
}

std::string PurchaseOfferUserState::GetText(std::string_view offerType, std::string_view property) const {
    return Get(offerType, property).ValueOr("");
}

int PurchaseOfferUserState::GetCount(std::string_view offerType, std::string_view property) const {
    return StoreTools::ReadWholeNumber(Get(offerType, property)).value_or(0);
}

std::optional<Date> PurchaseOfferUserState::GetDate(std::string_view offerType,
                                                    std::string_view property) const {
    Date date;
    return DateFromText(GetText(offerType, property), date) ? std::optional(date) : std::nullopt;
}

void PurchaseOfferUserState::UpdateValue(const std::string& offerType, const std::string& property,
                                         Value value) {
    if (offerType.empty())
        return;
    _state[offerType][property] = std::move(value);
    _isDirty = true;
}

void PurchaseOfferUserState::ClearOffer(std::string_view offerType) {
    _isDirty |= _state.Remove(offerType);
}

void PurchaseOfferUserState::AddToExpired(const std::string& catalogName) {
    if (catalogName.empty() || HasExpired(catalogName))
        return;
    _expired.push_back(catalogName);
    _isDirty = true;
}

bool PurchaseOfferUserState::HasExpired(std::string_view catalogName) const {
    return std::ranges::find(_expired, catalogName) != _expired.end();
}

}  // namespace bingo
