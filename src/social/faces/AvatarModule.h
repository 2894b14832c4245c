#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

class AvatarCollection;
class ISocialUser;

// A player's face in its frame, as in the template "Parts/Face". Without a collection, uses AvatarSocial.
class AvatarModule : public Component {
  public:
    void SetUser(const ISocialUser* user, AvatarCollection* collection = nullptr);  // anonymous if null
    void SetUserById(const std::string& socialId, AvatarCollection* collection = nullptr);

    Ref<Texture> ImageAvatar;
};

// Fades in the face and the rank of a player who has called a bingo. Belongs on a Texture, and shows and
// hides the parent object.
class AvatarHolder : public Component {
  public:
    void ShowAvatar(const ISocialUser& user, int bingoOrder);
    void OnAvatarDisappear();
    void OnCreated() override;

    Ref<SceneObject> bingoPatterns;  // optional; hidden while the face is shown
    Ref<Label> bingoOrderNum, bingoOrderSuffix;
    float timeToAppear = 0.6F;
    float bingoOrderSuffixX1 = -13;  // after two digits
    float bingoOrderSuffixX2 = -20;
};

}  // namespace bingo
