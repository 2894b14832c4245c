#include "gifting/news/BingoNewsletterEntry.h"

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"

namespace bingo {

FIELDS(BingoNewsletterEntry, labelTitle, labelButtonContext, spriteNewsImage, scrollViewTexts, tableTextItems,
       buttonContext, CALL(OnButtonContext))
FIELDS(BingoNewsletterTextItem, labelText, spriteBullet)

void BingoNewsletterEntry::Init(const NewsPage& page, std::function<void(std::string)> onButtonHandler) {
    NewsEntryId = page.EntryId;
    _onButtonClickHandler = std::move(onButtonHandler);
    _buttonLink = page.ButtonLink;
    labelTitle->Caption = page.Title;
    labelButtonContext->Caption = page.ButtonText;
    buttonContext->Object().SetActive(!_buttonLink.empty());

    if (_buttonLink.empty()) {  // the text takes the button's space
        Panel& window = *scrollViewTexts->Object().Find<Panel>();
        window.ClipSize.Y += buttonContext->Size.Y;
        window.ClipOffset.Y -= buttonContext->Size.Y / 2;
    }
    bool hasBullet = false;
    for (const std::string& text : page.TextItems) {
        Ref<BingoNewsletterTextItem> item;
        if (text == "*")
            hasBullet = true;
        else if (!text.empty() && BingoService::Pool->TrySafeSetObjectClone(item, "NewsletterTextItem",
                                                                            tableTextItems->Object()))
            item->Init(text, std::exchange(hasBullet, false));
    }
    tableTextItems->Reposition();
    scrollViewTexts->ResetPosition();
}

void BingoNewsletterEntry::SetupImage(const std::string& imageName) {
    if (const std::optional<NewsfeedAtlas>& atlas = BingoService::Newsfeed->AtlasNewsfeed())
        if (PicturePtr picture = atlas->GetPicture(imageName))
            spriteNewsImage->Picture = std::move(picture);
}

void BingoNewsletterEntry::OnButtonContext() {
    if (_onButtonClickHandler)
        _onButtonClickHandler(_buttonLink);
}

void BingoNewsletterTextItem::OnCreated() {
    _labelOffset = labelText->Object().Position;
    _right = _labelOffset.X + labelText->Size.X;
}

void BingoNewsletterTextItem::Init(const std::string& itemText, bool showBullet,
                                   const std::string& bulletSpriteName) {
    labelText->Caption = itemText;
    labelText->Object().Position = showBullet ? _labelOffset : Vector2();
    labelText->Size.X = _right - labelText->Object().Position.X;
    spriteBullet->Object().SetActive(showBullet);
    if (showBullet && !bulletSpriteName.empty())
        spriteBullet->Image = bulletSpriteName;
}

}  // namespace bingo
