#include "store/screen/PackDisplay.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "app/scene/ServiceArt.h"
#include "foundation/text/StringFormatter.h"

namespace bingo {

FIELDS(PileDisplay)
FIELDS(GrantDisplay, Icon, Quantity, ItemName, GrantPile)
FIELDS(PackDisplay, CALL(Choose), Pile, First, Second, Price, BeforePrice, Worth, PriceCurrency, Before,
       Banner, Discount, Bonus, Footer, Goods, Stickers)

namespace {

constexpr float BannerHeight = 40;

void ShowIf(const Ref<SceneObject>& object, bool isShown) {
    if (object)
        object->SetActive(isShown);
}

void Write(const Ref<Label>& label, const std::string& text) {
    if (!label)
        return;
    label->Caption = text;
    label->Object().SetActive(!text.empty());
}

std::string TextIf(bool isSaid, const std::string& key, const std::vector<TextToken>& tokens = {}) {
    return isSaid ? BingoService::Localization->Get(key, tokens) : "";
}

}  // namespace

void PileDisplay::Show(const std::string& poolKey) {
    if (std::exchange(_poolKey, poolKey) == poolKey)
        return;
    if (_pile) {
        _pile->SetActive(false);
        _pile->Destroy();
    }
    _pile = poolKey.empty() ? nullptr : BingoService::Pool->SetClone(poolKey, Object());
}

void GrantDisplay::Show(const PackGrant& grant) {
    const std::string pile = grant.Pile();  // only currencies have one
    Icon->Image = BingoService::Art->GetSpriteNameByItemDefId(grant.ItemDefId);
    Quantity->Caption = Format(grant.Quantity);
    Write(ItemName, UppercaseFirst(TextIf(!pile.empty(), grant.NameKey()), true));
    if (GrantPile)
        GrantPile->Show(pile);
}

void PackDisplay::Show(const PackFace& face, std::function<void()> onChosen) {
    _onChosen = std::move(onChosen);
    Object().SetActive(true);

    if (Pile)
        Pile->Show(face.Pile);
    First->Show(face.Grants.front());
    Second->Object().SetActive(face.Grants.size() > 1);
    if (face.Grants.size() > 1)
        Second->Show(face.Grants[1]);
    if (Goods)
        Goods->Reposition();

    Write(Price, face.Price);
    ShowIf(PriceCurrency, !face.Price.empty() && face.DiamondCost > 0);
    Write(BeforePrice, face.PriceBefore);
    ShowIf(Before, !face.PriceBefore.empty());
    Write(Worth, TextIf(!face.Worth.empty(), "Popup_Offer_Value", {{"[price]", face.Worth}}));

    Write(Banner, TextIf(!face.BannerKey.empty(), face.BannerKey));
    Write(Footer, TextIf(!face.FooterKey.empty(), face.FooterKey));
    Write(Discount, TextIf(face.DiscountPercent > 0, "Store_Sticker", {{"[percent]", face.DiscountPercent}}));
    Write(Bonus, TextIf(face.BonusPercent > 0, "Store_Bonus", {{"[percent]", face.BonusPercent}}));
    if (Stickers) {
        Stickers->Object().Nudge = {0, face.BannerKey.empty() ? 0 : -BannerHeight};
        Stickers->Reposition();
    }
}

void PackDisplay::Choose() {
    if (const auto onChosen = _onChosen)  // a copy, since the handler may show another pack here
        onChosen();
}

}  // namespace bingo
