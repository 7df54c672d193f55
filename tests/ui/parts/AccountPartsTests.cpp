/*
 * Builds one cell from prefab text and checks two broadcasters in it: one hands a timed ability to
 * the icon parts, the other hands an attendance board to pieces that show for certain layouts. The
 * fixture's constructor readies tables, bundle and sprite cache in turn and only then creates the
 * cell. The test framework constructs the fixture anew for each test, so the tests don't see each
 * other's cell.
 */
#include "assets/atlases/SpriteAtlasCache.h"
#include "engine/canvas/Image.h"
#include "engine/draw/device/Display.h"
#include "engine/objects/Instantiate.h"
#include "tests/SampleTables.h"
#include "tests/assets/ServeBundle.h"
#include "tests/core/ClientFixture.h"
#include "ui/parts/families/AttendanceParts.h"
#include "ui/parts/families/PeriodSkillParts.h"

namespace game {
namespace {

/// One cell with the parts of timed effects and of attendance boards, on the sample's tables and icons.
class AccountParts : public ClientFixture {
protected:
    AccountParts() {
        engine::RegisterDrawAssets();
        m_folder.Write("content/Cell.prefab", R"(object Cell {
            object Effect {
                SetToAllPeriodSkillComponents {}
                PeriodSkillPortrait { portrait = @Icon:LoadSpriteInSpriteAtlasImage }
                object Icon { Image {} LoadSpriteInSpriteAtlasImage {} }
            }
            object Board {
                SetToAllAttendanceComponents {}
                object Regular { ShowOrHideByAttendancePrefabType { showByPrefabTypes = [Monthly, ReturnUser] } }
                object Never { ShowOrHideByAttendancePrefabType {} }
            }
        })");
        UseSampleTables(m_folder.Path() + "/content", {"sample/content/Resources"});
        // The list describes one bundle, ui, by two path patterns. PackBundles reads it, and the
        // first bundle that it returns is the one that gets served.
        const std::string list = m_folder.Write(
            "bundles.txt", R"(ui [ "Assets/Resources/UI/Atlas/*/Icons*", "Assets/Resources/ViewTable/Sprite*" ])");
        const auto packed = engine::PackBundles(list, "sample/content/Assets", m_folder.Path());
        ServeBundle(m_folder.Path(), packed.value().front(), "Assets/Resources");
        SpriteAtlasCache::Instance().Initialization();
        SpriteAtlasCache::Instance().InitializationPost();
        // The cell comes last, after the cache has gone through both of its steps over the served
        // bundle, so the parts find the atlases ready.
        m_cell = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Cell"));
    }

    engine::Ref<engine::GameObject> m_cell;
};

TEST_F(AccountParts, AnEffectShowsItsAbilitysIconAndAnUnknownOneNone) {
    const auto broadcaster = m_cell->FindByName("Effect")->GetComponent<SetToAllPeriodSkillComponents>();
    const engine::Ref<engine::GameObject> icon = m_cell->FindByName("Icon");
    // The known ability comes again after the unknown 555, so an icon that was hidden must also
    // come back. A hidden icon is compared as "-".
    const std::pair<std::int32_t, std::string> cases[] = {{9021, "Gem"}, {555, "-"}, {9021, "Gem"}};
    for (const auto& [id, shown] : cases) {
        broadcaster->Set(BaseItemData::GetRewardData(TableEnum::ItemType::Shop_Ability, id, 1));
        EXPECT_EQ(icon->IsActiveSelf() ? icon->GetComponent<engine::Image>()->GetSprite()->Name() : "-", shown) << id;
    }
}

TEST_F(AccountParts, APieceOfABoardShowsForItsLayoutsAlone) {
    const auto broadcaster = m_cell->FindByName("Board")->GetComponent<SetToAllAttendanceComponents>();
    const engine::Ref<engine::GameObject> regular = m_cell->FindByName("Regular");
    const engine::Ref<engine::GameObject> never = m_cell->FindByName("Never");
    // One cell takes all four boards: Regular is on for 1 and 3 and off for 2 and 77. Never has an
    // empty list and stays hidden throughout.
    for (const auto& [layout, isShown] : {std::pair(1, true), {2, false}, {3, true}, {77, false}}) {
        const auto board = std::make_shared<AttendanceInfo>();
        board->prefabType = layout;
        broadcaster->Set(board);
        EXPECT_EQ(regular->IsActiveSelf(), isShown) << layout;
        EXPECT_FALSE(never->IsActiveSelf());
    }
}

} // namespace
} // namespace game
