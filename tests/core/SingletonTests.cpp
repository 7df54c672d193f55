#include "core/ComponentSingleton.h"
#include "core/Singleton.h"
#include "core/TemplateSingleton.h"
#include "engine/base/Files.h"
#include "tests/core/ClientFixture.h"

#include <gtest/gtest.h>

using namespace game;
using engine::GameObject;
using engine::Ref;

namespace game {

class PlainManager : public Singleton<PlainManager> {
    friend Singleton;

    PlainManager() = default;
};

class ClockManager : public engine::Component, public ComponentSingleton<ClockManager> {
    ENGINE_CLASS(ClockManager, engine::Component)
};
CLASS_TABLE(ClockManager)

class SceneManager : public engine::Component, public ComponentSingleton<SceneManager> {
    ENGINE_CLASS(SceneManager, engine::Component)
};
CLASS_TABLE(SceneManager, SINGLETON_DESTROYABLE)

struct ScreenSetting : TemplateSingletonSetting {
    std::string ResourcePath() const override { return "UI/Screen"; }
    bool DontDestroyOnLoad() const override { return true; }
};

/// Asks for itself while it is being made, as the parts of a screen do.
class ScreenManager : public engine::Component, public TemplateSingleton<ScreenManager, ScreenSetting> {
    ENGINE_CLASS(ScreenManager, engine::Component)

public:
    Ref<ScreenManager> m_foundInCreation;

protected:
    void OnCreate() override { m_foundInCreation = Instance(); }
};
CLASS_TABLE(ScreenManager)

} // namespace game

using SingletonContentTest = ClientFixture;

TEST(SingletonTest, PlainManagerOutlivesItsHostAndItsEngine) {
    EXPECT_FALSE(PlainManager::isInitialized()); // without an engine too
    EXPECT_FALSE(PlainManager::rootHierarchy());
    EXPECT_EQ(SingletonManager::listCreatedSingleton(), std::vector<AbstractSingleton*>{&PlainManager::Instance()});

    engine::Engine running;
    PlainManager& manager = PlainManager::Instance();
    const Ref<GameObject> host = PlainManager::rootHierarchy();
    EXPECT_EQ(host->Name(), "Singleton - PlainManager");
    EXPECT_EQ(host->GetScene(), &engine::Scenes::Kept());
    engine::DestroyNow(host);
    EXPECT_TRUE(PlainManager::rootHierarchy());
    EXPECT_EQ(&PlainManager::Instance(), &manager);
}

TEST(SingletonTest, ComponentManagerIsAdoptedOrMade) {
    EXPECT_FALSE(ClockManager::Instance()); // no engine
    engine::Engine running;
    EXPECT_FALSE(ClockManager::IsCreated());

    const Ref<ClockManager> placed = GameObject::Make("Clock")->AddComponent<ClockManager>();
    EXPECT_EQ(ClockManager::Instance(), placed);
    EXPECT_EQ(placed->Owner().GetScene(), &engine::Scenes::Kept());
    EXPECT_TRUE(ComponentSingletonManager::listCreatedSingleton().empty());

    engine::DestroyNow(&placed->Owner());
    EXPECT_FALSE(ClockManager::IsCreated());
    const Ref<ClockManager> made = ClockManager::Instance();
    EXPECT_EQ(made->Name(), "ClockManager");
    EXPECT_EQ(ComponentSingletonManager::listCreatedSingleton().size(), 1u);

    EXPECT_EQ(SceneManager::Instance()->Owner().GetScene(), &engine::Scenes::Active());
}

TEST_F(SingletonContentTest, TemplateManagerFindsItselfWhileItIsMade) {
    const engine::ClassTable* const classes[] = {&ScreenManager::Class()};
    engine::Classes::Register(classes);
    const std::string folder = engine::Folders::BuiltInContent() + "/UI";
    ASSERT_TRUE(engine::Files::MakeFolders(folder));
    ASSERT_TRUE(engine::Files::Write(folder + "/Screen.prefab", "object Screen { ScreenManager {} }"));

    EXPECT_FALSE(ScreenManager::hasInstance());
    const Ref<ScreenManager> manager = ScreenManager::Instance();
    EXPECT_EQ(manager->m_foundInCreation, manager);
    EXPECT_EQ(manager->Name(), "TemplateSingleton - ScreenManager");
    EXPECT_EQ(manager->Owner().GetScene(), &engine::Scenes::Kept());
}
