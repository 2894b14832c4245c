#pragma once
#include "gifting/news/ServiceNewsfeed.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A page of the newsletter. Call Init only once, since it removes no earlier texts. SetupImage adds the
// picture.
class BingoNewsletterEntry : public Component {
  public:
    Ref<Label> labelTitle, labelButtonContext;
    Ref<Texture> spriteNewsImage;
    Ref<ScrollView> scrollViewTexts;
    Ref<Table> tableTextItems;
    Ref<Button> buttonContext;

    std::int64_t NewsEntryId = 0;
    int DisplayIndex = 0;

    void Init(const NewsPage& page, std::function<void(std::string link)> onButtonHandler);
    void SetupImage(const std::string& imageName);  // keeps the template's picture if this one isn't loaded
    void OnButtonContext();
    void OnCentered() { scrollViewTexts->ResetPosition(); }

  private:
    std::function<void(std::string)> _onButtonClickHandler;
    std::string _buttonLink;
};

// A paragraph of the newsletter.
class BingoNewsletterTextItem : public Component {
  public:
    Ref<Label> labelText;
    Ref<Sprite> spriteBullet;

    void Init(const std::string& itemText, bool showBullet, const std::string& bulletSpriteName = "");
    void OnCreated() override;

  private:
    Vector2 _labelOffset;  // its position beside the bullet
    float _right = 0;
};

}  // namespace bingo
