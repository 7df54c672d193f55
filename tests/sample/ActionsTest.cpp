#include "battle/actions/files/ActionDataAsset.h"
#include "battle/actions/files/BinaryActions.h"
#include "engine/base/Files.h"
#include "engine/content/text/TextForm.h"
#include "tables/rows/CharacterRows.h"
#include "tests/SampleTables.h"
#include "tests/core/ClientFixture.h"

using namespace game;
namespace fs = std::filesystem;

namespace {

using SampleActionsTest = ClientFixture;

const fs::path Downloaded = "sample/content/Assets/Resources";

std::unique_ptr<ActionReader> OpenActions(fs::path path) {
    if (fs::exists(path)) return ActionReader::Open(engine::TextAsset::Make(path, *engine::Files::Read(path)));
    const std::string text = *engine::Files::Read(path.replace_extension(".asset"));
    return engine::TextForm::ReadDataAsset({path, text, {}, {}})->As<ActionDataAsset>()->Open();
}

} // namespace

TEST_F(SampleActionsTest, EveryActorsActionsAreUpToDateAndHaveWhatTheyName) {
    UseSampleTables(m_folder.Path());
    const auto rows = GTableMng::Instance().FindItems<THActorTable>([](const THActorTable&) { return true; });
    ASSERT_FALSE(rows.empty());
    for (const THActorTable* row : rows) {
        SCOPED_TRACE(row->actionName);
        const std::unique_ptr<ActionReader> reader = OpenActions(fs::path("sample/content") / row->actionName);
        const ActionScript script(*reader);
        EXPECT_EQ(reader->ReadPreloadData(), script.ListPreloadData());
        for (const PreloadData& asset : script.ListPreloadData()) {
            const bool isMover = asset.key.ends_with(".cs"); // it names a class, not a file
            EXPECT_TRUE(isMover || fs::exists(Downloaded / asset.key)) << asset.key;
        }

        const fs::path body = row->prefabName;
        for (const std::shared_ptr<ActionElement>& action : script.elements()) {
            const auto isNext = [&](const auto& other) { return other->name == action->nextActionName; };
            EXPECT_TRUE(!action->nextActionName || std::ranges::any_of(script.elements(), isNext)) << action->name;
            EXPECT_TRUE(!action->linkAniName ||
                        fs::exists(Downloaded / body.parent_path() / "Ani" / (*action->linkAniName + ".anim")))
                << action->name;
        }

        const fs::path own = ("sample/actions" / body.filename()).replace_extension(".xml");
        if (!fs::exists(own)) continue;
        ActionScript sources(*OpenActions("sample/actions/Creature.xml"));
        sources.Append(*OpenActions(own));
        sources.TuneSoundsTo(row->unitSize);
        EXPECT_TRUE(BinaryActions::Write(sources) == BinaryActions::Write(script)) << "run sample/actions/make";
    }
}
