#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

class AvatarCollection;
class ISocialUser;

// The face of a player in its frame, as in the template "Parts/Face". Without a collection it is a friend's.
class AvatarModule : public Component {
  public:
    void SetUser(const ISocialUser* user, AvatarCollection* collection = nullptr);  // nobody is anonymous
    void SetUserById(const std::string& socialId, AvatarCollection* collection = nullptr);

    Ref<Texture> ImageAvatar;
};

// Fades in the face of whoever has called a bingo, with his place. It lies on a Texture, and shows and hides
// the object above.
class AvatarHolder : public Component {
  public:
    void ShowAvatar(const ISocialUser& user, int bingoOrder);
    void OnAvatarDisappear();
    void OnCreated() override;

    Ref<SceneObject> bingoPatterns;  // gives way to it; may be missing
    Ref<Label> bingoOrderNum, bingoOrderSuffix;
    float timeToAppear = 0.6F;
    float bingoOrderSuffixX1 = -13;  // behind two digits
    float bingoOrderSuffixX2 = -20;
};

}  // namespace bingo
