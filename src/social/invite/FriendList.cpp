#include "social/invite/FriendList.h"

#include <set>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "foundation/text/StringTools.h"
#include "platform/drawing/Typeface.h"
#include "platform/scene/ClipPlayer.h"
#include "ui/ServiceWidgets.h"

namespace bingo {

FIELDS(BingoSocialFriendItem, labelName, labelItemQuantity, Face, toggleSelected, Ticked, panelItemQuantity,
       CALL(OnButtonClick))
FIELDS(FriendList, toggleSelectAll, inputFieldSearch, dynamicScroll, NobodyFound, CALL(SelectAll),
       CALL(Search))
FIELDS(FriendSelectController, Face)

std::string NameOrGuest(const Text& name) {
    const Typeface& typeface = Typeface::Get("SemiBold");  // most lists use it, too
    const std::string writable = typeface.KeepWritable(name);
    const std::string_view shown = Trim(writable);
    const auto isVisible = [](const Typeface::Letter& letter) { return letter.Width > 0; };
    return std::ranges::any_of(typeface.Lay(shown), isVisible)
               ? std::string(shown)
               : BingoService::Localization->Get("Account_UserNameGuest");
}

std::string NameOrGuest(const ISocialUser* user) {
    return NameOrGuest(user ? user->GetFacebookUserName() : Text());
}

// --- A row ---

void BingoSocialFriendItem::Reset() {
    ItemState = nullptr;
    LastDataIndex = -1;
}

void BingoSocialFriendItem::ApplyState(State& state, AvatarCollection& avatars) {
    ItemState = &state;
    if (std::exchange(LastDataIndex, state.DataIndex) != state.DataIndex) {
        labelName->Caption = NameOrGuest(&state.User);
        labelItemQuantity->Caption = "+" + std::to_string(state.ItemQuantity.value_or(0));
        panelItemQuantity->SetActive(state.ItemQuantity.has_value());
    }
    Face->SetUser(&state.User, &avatars);
    ShowSelection();
}

void BingoSocialFriendItem::ShowSelection() {
    if (!ItemState)
        return;
    toggleSelected->SetActive(ItemState->IsToggleable);
    Ticked->SetActive(ItemState->IsToggleable && ItemState->IsSelected);
}

void BingoSocialFriendItem::OnButtonClick() {
    if (ItemState && ItemState->IsToggleable && ItemState->IsSelectable)
        Ref(Object().FindAbove<FriendList>())->HandleClick(*this);
}

// --- The list ---

std::vector<BingoSocialFriendItem*> FriendList::Rows() const {
    return dynamicScroll->Object().FindAllBelow<BingoSocialFriendItem>();
}

void FriendList::Reset() {
    for (BingoSocialFriendItem* const row : Rows())
        row->Reset();
    _source.clear();
    _listed.clear();
    _states.clear();
    inputFieldSearch->SetValue("");
    toggleSelectAll->SetValue(false);
    dynamicScroll->Setup(0);
    NobodyFound->SetActive(false);
}

void FriendList::Show(const std::vector<SocialUser>& users, const Options& options) {
    Reset();
    _options = options;
    for (const SocialUser& user : users)
        _source.push_back(
            &(_states[user.ZeltaUserId] = {
                  .DataIndex = int(_source.size()), .User = user, .ItemQuantity = options.ItemQuantity}));
    dynamicScroll->OnInitializeItem = [this](SceneObject& row, int index) {
        row.Name = "Friend_" + std::to_string(index + 1);
        Ref(row.Find<BingoSocialFriendItem>())->ApplyState(*_listed[std::size_t(index)], *_options.Avatars);
    };
    Search();
    toggleSelectAll->SetValue(options.StartsAllSelected);
    const bool canSelectAll = options.MaxSelectable != 1;
    toggleSelectAll->Object().SetActive(canSelectAll);
    Object().Find<ClipPlayer>()->SetTime(canSelectAll ? 0 : 1);
}

void FriendList::Search() {
    const std::string text = ToLower(Trim(inputFieldSearch->GetValue()));
    inputFieldSearch->SetValue(text);
    _listed = _source;
    std::erase_if(_listed, [&](const State* state) {
        return ToLower(state->User.FacebookUserName).find(text) == std::string::npos;
    });
    dynamicScroll->Setup(int(_listed.size()));
    NobodyFound->SetActive(_listed.empty());
    NobodyFound->Find<ZLocalize>()->Show(_source.empty() ? "Social_InviteComplete" : "Social_NobodyFound");
}

void FriendList::SelectAll() {
    const bool isOn = toggleSelectAll->GetValue();
    for (State* const state : _source)
        state->IsSelected = isOn && _options.MaxSelectable <= 0;
    for (std::int64_t i = 0; isOn && i < std::min<std::int64_t>(_options.MaxSelectable, std::ssize(_listed));
         ++i)
        _listed[std::size_t(i)]->IsSelected = true;
    for (BingoSocialFriendItem* const row : Rows())
        row->ShowSelection();
}

void FriendList::HandleClick(BingoSocialFriendItem& row) {
    const auto isFull = [this](const std::vector<State*>& states) {
        return _options.MaxSelectable > 0 &&
               std::ranges::count(states, true, &State::IsSelected) >= _options.MaxSelectable;
    };
    const bool isSelected = !row.ItemState->IsSelected && !isFull(_listed);
    if (isSelected && isFull(_source)) {  // a hidden friend gives way, who would return as one too many
        const auto isHidden = [this](const State* state) {
            return state->IsSelected && std::ranges::find(_listed, state) == _listed.end();
        };
        (*std::ranges::find_if(_source, isHidden))->IsSelected = false;
    }
    row.ItemState->IsSelected = isSelected;
    row.ShowSelection();
}

std::vector<SocialUser> FriendList::GetSelectedUsers() const {
    std::vector<SocialUser> users;
    std::set<const State*> seen;
    for (const State* const state : _listed)
        if (state->IsSelected && seen.insert(state).second)
            users.push_back(state->User);
    return users;
}

}  // namespace bingo
