// A list of medals with the game's real cells, for a player who has 2,000. Frames are laid out, but not drawn.

#include "bench/Bench.h"
#include "client/Client.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "records/server/InventoryRecords.h"
#include "state/TFMng.h"
#include "state/inventory/InvenTF.h"
#include "tables/localize/StringMng.h"
#include "tests/SampleTables.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/components/pool/ViewPool.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/lists/MyMedalItems.h"

using namespace game;
using engine::Ref;

namespace {

constexpr int OwnedMedalCount = 2000;
// Passed to RunFrame in place of real time, so a frame moves the list equally far on a slow and a
// fast computer.
constexpr double ListFrame = 1.0 / 60;
constexpr engine::Vector2 ListSize{632, 1100};
/// Four columns; the rows of the window, and one more at each end.
constexpr double MostCells = 4 * (6 + 2);

/// The inventory's list and its orders, without the screen around them.
constexpr const char* MedalList = R"(object MedalList {
    CanvasRect { m_anchorMin = (0, 0), m_anchorMax = (1, 1), m_sizeDelta = (0, 0) }
    object List {
        CanvasRect { m_anchorMin = (0, 0), m_anchorMax = (1, 1), m_anchoredPosition = (0, -36), m_sizeDelta = (0, -72) }
        MyItemsFromMedal {}
        MyMedalItemsPrefabParts {
            m_Parts = "UI/Lists/MyMedalItems", onAskSortList = [@Sort:SortMedalsPrefabParts.Sort]
            onClickView = [@List:MedalListSelect.OnClickView], onSetView = [@List:MedalListSelect.OnSetView]
        }
        MedalListSelect {}
    }
    object Sort {
        CanvasRect { m_anchorMin = (1, 1), m_anchorMax = (1, 1), m_anchoredPosition = (-95, -32), m_sizeDelta = (190, 64) }
        SortMedalsPrefabParts {
            m_Parts = "UI/Lists/SortMedals"
            onSelected = [@List:MyMedalItemsPrefabParts.MoveToFirstPosition, @List:MyMedalItemsPrefabParts.Sort]
        }
    }
})";

/// As if all of the sample were built in.
void UseSampleWithoutBundles(const TemporaryFolder& folder) {
    const std::string joined = folder.Path() + "/joined";
    engine::Classes::RegisterListed();
    // Both halves of the content are joined into the same folder, so what would otherwise be
    // downloaded lies beside what is built in.
    if (!JoinedContent("sample/content", JoinedContent::Half::BuiltIn).WriteJoinedFiles(joined) ||
        !JoinedContent("sample/content", JoinedContent::Half::Downloaded).WriteJoinedFiles(joined))
        throw engine::Error("can't join the sample");
    folder.Write("own/MedalList.prefab", MedalList);
    // These two tables list just the cell and the portraits that the list shows, and mark both as
    // built in.
    folder.Write("own/Table/ViewTable.asset", R"(ViewTable { m_Views = [
        { m_ItemName = "OwnedMedalCell", m_ResourcePath = "UI/Lists/OwnedMedalCell", m_IsBuiltIn = true } ] })");
    folder.Write("own/Table/SpriteAtlasTable.asset", R"(SpriteAtlasTable { m_IsBuiltIn = true, m_SpriteAtlantes = [ {
        m_ItemName = "portraits", m_IsBuiltIn = true, m_SpriteAssetDirectories = ["Assets/Resources/UI/Portrait"]
        m_Variants = [{ m_ResourcePath = "UI/Portrait" }] } ] })");
    // The folders are handed over once the files in them are written; the texts and the UI manager
    // start only after the tables are in place.
    UseSampleTables(folder.Path() + "/tables", {folder.Path() + "/own", joined, "sample/content/Resources",
                                                joined + "/Assets/Resources", "sample/content/Assets/Resources"});
    StringMng::Instance().Initialization();
    UI::Manager::Instance();
}

void GiveMedals() {
    TFMng::Instance().Initialization();
    // Levels run from 1 to 40 and IDs from 1001 to 1012, both out of step with the medal numbers:
    // medal 5 gets ID 1012 and level 26. So the medals aren't in order of level from the start,
    // and sorting has work to do.
    for (int number = 1; number <= OwnedMedalCount; ++number) {
        MedalInfo medal;
        medal.medalNo = number;
        medal.fennikID = 1001 + number * 7 % 12;
        medal.rank = 6;
        medal.lv = 1 + number * 13 % 40;
        InvenTF::Medals()->Add(QZMedal::Create(7, medal, false));
    }
}

} // namespace

void MeasureLists() {
    // Asked before the sample is joined and the client started, as that would be much work for a
    // figure nobody wants.
    if (!bench::IsWanted("lists")) return;
    // Declared before the client, which keeps its data in there, so the folder is removed only
    // after the client is gone.
    const TemporaryFolder folder;
    Client client({.contentFolders = {"sample/content/Resources"},
                   .dataFolder = folder.Path(),
                   .firstScene = "",
                   .drawing = engine::Drawing::Nothing,
                   .sound = ClientSound::Silent});
    UseSampleWithoutBundles(folder);
    GiveMedals();
    const auto frame = [&] { client.GetEngine().RunFrame(ListFrame); };
    const Ref<engine::GameObject> canvas = engine::GameObject::Make("Canvas");
    canvas->AddComponent<engine::Canvas>();
    const Ref<engine::GameObject> place = engine::GameObject::Make("Place", canvas);
    engine::CanvasRect::Of(*place).SetSize(ListSize);
    // Loaded once, outside the clock: `open` below makes copies of the template and doesn't count
    // reading it.
    const auto screenTemplate = engine::Resources::Load<engine::GameObject>("MedalList");

    Ref<engine::GameObject> screen;
    Ref<MyMedalItems> list;
    // This is the whole timed span: making the list from its template, sorting and filling it, and
    // its first frame.
    const auto open = [&] {
        screen = engine::Instantiate(screenTemplate, place);
        list = screen->GetComponentInChildren<MyMedalItems>();
        list->SortAndSet();
        frame();
        // A list that stayed empty would give a very good time, so the count and the first cell
        // are checked in each run.
        if (list->ItemCount() != OwnedMedalCount || !list->GetView(0, 0)) throw engine::Error("the list isn't shown");
    };
    // Isn't timed. The extra frame runs after the list is destroyed, so what that leaves to do
    // isn't counted with the next opening.
    const auto close = [&] {
        engine::DestroyNow(screen);
        frame();
    };
    bench::Value("lists: 2,000 medals open, with new cells and their first frame", "ms",
                 bench::InUnit(bench::SecondsBetweenTidying(1, open, close), "ms"), {.atMost = 10});

    // The last run above ended with `close`, so a list is opened once more. It stays open for all
    // the figures below.
    open();
    const Ref<SortMedals> group = screen->GetComponentInChildren<SortMedals>();
    bool byLevel = true;
    bench::Figure("lists: they are sorted and shown in another order", "ms",
                  [&] {
                      // `byLevel` is flipped before it is read: the first call sorts by Position,
                      // the second by Level, and so on. Sorting twice by the same option would
                      // find the list already in order.
                      group->SetLastSortOption((byLevel = !byLevel) ? Sort::SortOption::Level
                                                                    : Sort::SortOption::Position);
                      list->Sort();
                  },
                  {.atMost = 3});
    bench::Figure("lists: a frame of their fling", "ms",
                  [&] {
                      const Ref<engine::ScrollView> scroll = list->scrollArea();
                      // Near the end of the list it jumps back to the start, so that the fling
                      // doesn't come to rest there however many calls are made.
                      if (scroll->NormalizedPosition().y < 0.1f) list->MoveToFirstPosition();
                      // Set anew in each call, so the fling doesn't slow down: 6,000 units a
                      // second are about 100 in a frame of 1/60 s.
                      scroll->SetVelocity({0, 6000});
                      frame();
                  },
                  {.atMost = 1});
    // Comes last, after the sorting and the fling have moved the list about. The limit is 4 * (6 +
    // 2) = 32 cells for 2,000 medals, which holds only while cells that scroll out of the window
    // are used again.
    bench::Value("lists: cells that were made", "cells",
                 static_cast<double>(ViewPool::Instance()->GetUsingList("OwnedMedalCell").size()),
                 {.atMost = MostCells});
}
