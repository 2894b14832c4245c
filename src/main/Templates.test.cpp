#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "platform/widgets/Particles.h"
#include "ui/ScreenManager.h"
#include "ui/ServiceWidgets.h"
#include "ui/UITabSet.h"

namespace bingo {

using testing::IsEmpty;

// All templates that ship, built in the running game.
class TemplateTest : public GameTest {
  protected:
    TemplateTest() {
        Start();
        Add(BuiltInPack(), "Builtin/");
        for (const std::filesystem::path& bundle : ListFiles(ContentFolder() + "bundles"))
            if (bundle.stem() != "manifest")
                Add(bundle, "");
        for (const std::string& path : Paths)
            BingoService::ResourceFacade->Load(path);

        const auto pools = FromCsv<BnSceneObjectPoolDto>(
            BingoService::ResourcePool->Load<TextAsset>("Data/BnSceneObjectPoolDto")->Bytes);
        BingoService::Pool->DoLoadInit(pools);
        for (const BnSceneObjectPoolDto& pool : pools)
            PoolsByPath[std::string(WithoutExtension(pool.AssetPath))] = pool.Key;
        while (BingoService::ResourceFacade->IsLoading())
            PlayFor(0.1);
    }
    void Add(const std::string& zip, const std::string& folder) {
        const Pack pack(zip);
        for (const std::string& file : pack.Files())
            if (file.ends_with(".template"))
                Paths.push_back(folder + file);
    }
    SceneObject& Build(const std::string& path) {
        SceneObject& shelf = Game->Stage().Root.AddChild("Shelf");
        shelf.SetActive(false);  // it is only inspected
        return BingoService::ResourceFacade->Get<Template>(path)->Instantiate(shelf);
    }

    std::vector<std::string> Paths;
    std::map<std::string, std::string> PoolsByPath;
};

TEST_F(TemplateTest, NameOnlyExistingPicturesAndTexts) {
    for (const std::string& path : Paths) {
        const SceneObject& object = Build(path);
        const auto expectPicture = [&](std::string_view name) {
            EXPECT_TRUE(name.empty() || BingoService::ResourcePool->Load("art/" + std::string(name)))
                << path << " shows " << name;
        };
        for (const Sprite* sprite : object.FindAllBelow<Sprite>())
            expectPicture(sprite->Image);
        for (const Button* button : object.FindAllBelow<Button>())
            expectPicture(button->DisabledImage);
        for (const Toggle* toggle : object.FindAllBelow<Toggle>())
            expectPicture(toggle->OnImage);
        for (const UITabGroupButton* tab : object.FindAllBelow<UITabGroupButton>())
            expectPicture(tab->ActiveImage);
        for (const Particles* particles : object.FindAllBelow<Particles>())
            for (const std::string_view name : Split(particles->Images, ' '))
                expectPicture(name);
        for (const ZLocalize* text : object.FindAllBelow<ZLocalize>())
            EXPECT_TRUE(text->Key.empty() || BingoService::Localization->Has(text->Key))
                << path << " says " << text->Key;
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(TemplateTest, ScreensOpenAndClose) {
    ScreenManager& screens = *BingoService::Screen;
    for (const std::string& path : Paths) {
        const UIScreen* const built = Build(path).Find<UIScreen>();
        if (!built || path.find("/Parts/") != std::string::npos)
            continue;  // no screen, or only a part of one
        const auto pool = PoolsByPath.find(std::string(WithoutExtension(path)));
        UIScreen& screen = screens.PushScreen(pool != PoolsByPath.end() ? pool->second : built->ClassName());
        EXPECT_TRUE(screen.Object().IsActive()) << path;
        PlayFor(0.5);
        screens.PopScreen(screen);  // unless it has closed by itself
        PlayFor(0.5);
        EXPECT_FALSE(screen.Object().IsActive()) << path;
    }
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

}  // namespace bingo
