#include "engine/content/text/TextForm.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/PrefabPartsTable.h"

using namespace game;
using engine::Ref;

namespace {

template <class T>
Ref<T> Read(std::string_view text) {
    engine::AssetSource source;
    source.path = "test.asset";
    source.bytes = text;
    const Ref<engine::DataAsset> asset = engine::TextForm::ReadDataAsset(source);
    return asset ? asset->As<T>() : nullptr;
}

class ViewTableTest : public ViewTest {};

TEST_F(ViewTableTest, TheFirstTableAndEntryThatKnowsANameAnswers) {
    const Ref<ViewTable> downloaded = Read<ViewTable>(R"(ViewTable {
        m_Items = [
            { m_ItemName = "ShopUI", m_AssetPath = "A/Shop.prefab" }
            { m_ItemName = "ShopUI", m_AssetPath = "A/OldShop.prefab" }
            { m_ItemName = "", m_AssetPath = "A/Nameless.prefab" }
        ]
        m_Scenes = [{ m_ItemName = "LobbyScene" }]
    })");
    const Ref<ViewTable> builtIn = Read<ViewTable>(R"(ViewTable {
        defaultDeepLinkInScene = [
            { m_SceneName = "LobbyScene", m_DefaultDeepLink = "/LobbyUI" }
            { m_SceneName = "LobbyScene", m_DefaultDeepLink = "/Other" }
        ]
        m_Views = [{ m_ItemName = "ShopUI" }, { m_ItemName = "Title", m_IsBuiltIn = true }]
    })");
    ViewTables tables;
    tables.SetTables({nullptr, downloaded, builtIn});

    EXPECT_EQ(tables.GetViewFromName("ShopUI")->assetPath(), "A/Shop.prefab");
    EXPECT_EQ(tables.GetViewFromAssetPath("A/OldShop.prefab")->name(), "ShopUI");
    EXPECT_TRUE(tables.GetViewFromName("Title")->isBuiltIn());
    EXPECT_FALSE(tables.GetSceneFromDirectory("LobbyScene")->isBuiltIn());
    for (const char* name : {"", "shopui", "LobbyScene"})
        EXPECT_EQ(tables.GetViewFromName(name), nullptr) << name;

    EXPECT_EQ(tables.GetDeepLinkInScene("LobbyScene"), "/LobbyUI");
    EXPECT_EQ(tables.GetDeepLinkInScene("LobbyScene", "/ShopUI"), "/ShopUI");
    EXPECT_EQ(tables.GetDeepLinkInScene("BattleScene"), "");
}

TEST_F(ViewTableTest, PartsAreFoundWithOrWithoutTheEndOfTheirName) {
    engine::AssetSource source;
    source.path = "test.asset";
    source.bytes = "PrefabPartsTable { fields = [{ prefabName = \"Wealth\", templateObject = \"UI/Room\" }] }";
    source.find = [](std::string_view path, const engine::ClassTable& assetClass) {
        return engine::Resources::Load(path, assetClass);
    };
    const Ref<engine::DataAsset> table = engine::TextForm::ReadDataAsset(source);
    const auto& parts = *table->As<PrefabPartsTable>();
    EXPECT_EQ(parts.GetPrefabParts("WealthPrefabParts")->Name(), "Room");
    EXPECT_EQ(parts.GetPrefabParts("Wealth")->Name(), "Room");
    EXPECT_FALSE(parts.GetPrefabParts("WealthItem"));
}

} // namespace
