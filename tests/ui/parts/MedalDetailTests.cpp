/*
 * Checks which pieces of the medal detail popup are visible for each way of opening it, and what
 * its buttons and its stored data do afterwards. The fixture writes small prefabs and loads them
 * by bare name, so the expected strings are names of objects written here. A test opens the popup
 * through a cell's component or a static opener, and then fetches it from the modal stack with
 * Popup(). LookAndClose() does the same but also closes it, which lets one test open several in
 * turn.
 */
#include "ui/parts/popups/MedalDetailPopup.h"

#include "engine/objects/Instantiate.h"
#include "state/inventory/QZMedal.h"
#include "tests/state/HoldersFixture.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/views/ViewControllerStack.h"
#include "ui/parts/families/DeckUser.h"

namespace game {
namespace {

using engine::GameObject;
using engine::Ref;

class MedalDetail : public HoldersFixture {
protected:
    /// The popup has an object for each of its view types, and no entry for the others.
    MedalDetail() : HoldersFixture(MedalDetailPopup::NAME) {
        // Name, Unknown and Level lie directly below Popup, not below Info, because LookAndClose()
        // reads direct children only. Receive and Shop begin inactive, so seeing one of them means
        // that the opening call switched it on.
        m_folder.Write("joined/MedalDetailPopup.prefab", R"(object Popup {
            MedalDetailPopup {
                viewStackType = Modal, statsAndSkills = @/, setToAllMyMedal = @/, medalInfoPrefabParts = @Info
                objSelector = { dataList = [
                    { enumValue = Mine, mappedObjects = [@Mine] }
                    { enumValue = Other, mappedObjects = [@Other] }
                    { enumValue = Story, mappedObjects = [@Story], showLevelAndExp = false }
                    { enumValue = NotGet, mappedObjects = [@NotGet], isUnknownMedal = true }
                ] }
                seasonPassParts = { receivedButton = @Receive, gotoShopButton = @Shop }
            }
            SetToAllMedalComponents {}
            SetToAllMyMedalComponents {}
            object Mine {} object Other {} object Story {} object NotGet {}
            object Info {
                MedalInfoPrefabParts { m_InternalParts = @Info }
                Medals.MedalInfo { characterName = @Name, unknownName = @Unknown, levelAndExp = @Level }
            }
            object Name {} object Unknown {} object Level {}
            object Receive { active false Button {} InteractableOrNotButton {} }
            object Shop { active false }
        })");
        m_folder.Write("joined/Cell.prefab", "object Cell { SetToAllMedalComponents {} }");
        m_folder.Write("joined/DeckCell.prefab", "object Cell { DeckUserMedal {} }");
        // The popup is named in a component above Cell, so an opening that starts from Cell can be
        // refused.
        m_folder.Write("joined/Blocked.prefab", R"(object Screen {
            BlockOpenViewController { viewName = "MedalDetailPopup" } object Cell {} })");
        engine::Resources::SetFolders(
            {m_folder.Path() + "/tables", m_folder.Path() + "/joined", "sample/content/Resources"});
    }

    static Ref<GameObject> Make(const std::string& name) {
        return engine::Instantiate(engine::Resources::Load<GameObject>(name));
    }
    // Has a character but no medal, as for a character that is shown without being owned.
    static std::shared_ptr<CharacterData> Character() {
        const auto record = std::make_shared<CharacterData>();
        record->SetCharacterID(1002);
        return record;
    }
    // The same medal can be wrapped in different record classes, so a test can vary the class
    // alone.
    template <class Record>
    static std::shared_ptr<Record> OwnMedal() {
        const auto record = std::make_shared<Record>();
        record->Set(QZMedal::Search({7, 1}));
        return record;
    }

    /// Absent when none has opened.
    Ref<MedalDetailPopup> Popup() {
        // The second gives an opening or closing that has just been asked for time to end before
        // the stack is read. The cast gives null when another kind of view is on top.
        Pass(1.0);
        const auto view = ViewControllerStackGetter::Get(ViewStackType::Modal)->CurrentView();
        return dynamic_cast<MedalDetailPopup*>(view.Get());
    }
    /// Tells what the popup showed; "-" for no popup.
    std::string LookAndClose() {
        const Ref<MedalDetailPopup> popup = Popup();
        if (!popup) return "-";
        std::string seen;
        // Names come in the prefab's order, not in the order of activation: active Level, Mine and
        // Name give "Mine Name Level". Info is left out since it only holds the medal components.
        for (const Ref<GameObject>& object : popup->Owner().Children())
            if (object->IsActiveSelf() && object->Name() != "Info") seen += (seen.empty() ? "" : " ") + object->Name();
        popup->Close();
        return seen;
    }
};

TEST_F(MedalDetail, TheOpenerDecidesWhatIsShown) {
    const auto cell = Make("Cell")->GetComponent<SetToAllMedalComponents>();
    // The cell has no record yet, so nothing opens.
    cell->ShowDetail();
    EXPECT_EQ(LookAndClose(), "-");

    cell->Set(OwnMedal<MyMedalData>());
    cell->ShowDetailClone();
    EXPECT_EQ(LookAndClose(), "Mine Name Level");
    cell->ShowOtherDetail();
    EXPECT_EQ(LookAndClose(), "Other Name Level");
    // This view type has no entry in dataList, so none of the four mapped objects appears, while
    // name and level are still filled.
    cell->ShowInGachaDetail();
    EXPECT_EQ(LookAndClose(), "Name Level");

    // A record with only a character leads to Story, whose entry turns showLevelAndExp off, hence
    // no Level.
    const auto stranger = std::make_shared<MedalData>();
    stranger->Set(Character());
    cell->Set(stranger);
    cell->ShowDetail();
    EXPECT_EQ(LookAndClose(), "Story Name");

    MedalDetailPopup::OpenCollectionDetail(&cell->Owner(), Character(), CollectionState::Get);
    EXPECT_EQ(LookAndClose(), "Story Name");
    // The NotGet entry has isUnknownMedal set, so Unknown takes the place of Name.
    MedalDetailPopup::OpenCollectionDetail(&cell->Owner(), Character(), CollectionState::None);
    EXPECT_EQ(LookAndClose(), "NotGet Unknown");
    MedalDetailPopup::OpenCollectionDetail(Make("Blocked")->FindByName("Cell"), Character(), CollectionState::Get);
    EXPECT_EQ(LookAndClose(), "-");
}

TEST_F(MedalDetail, OnlyThatOfAUsersMedalCanBeMadeAgain) {
    const auto cell = Make("DeckCell")->GetComponent<Parts::Medals::DeckUserMedal>();
    cell->SetIndexAndData(0, OwnMedal<UserMedalData>());
    cell->OnLongPress();
    const Ref<MedalDetailPopup> popup = Popup();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->data()->viewName(), "MedalDetailPopup");
    EXPECT_EQ(popup->GetDefinedData().viewType(), MedalDetailViewType::Mine);

    // Refills the popup that is still open. The view type is Mine both times, so it is not what
    // decides whether the data carries a view name.
    popup->Set(OwnMedal<MyMedalData>(), MedalDetailViewType::Mine);
    EXPECT_EQ(popup->data()->viewName(), "");
}

TEST_F(MedalDetail, ASeasonPassButtonRunsItsActionAndCloses) {
    std::string done;
    // The clear state is Cleared in every call, so differences between the cases come from which
    // of the two actions is empty.
    const auto open = [&](Action receive, Action shop) {
        MedalDetailPopup::OpenSeasonPassDetail(nullptr, Character(), SeasonPassTF::ClearState::Cleared, receive, shop);
        return Popup();
    };
    const auto mayReceive = [](const Ref<MedalDetailPopup>& popup) {
        return popup->Owner().GetComponentInChildren<InteractableOrNotButton>()->interactable();
    };

    Ref<MedalDetailPopup> popup = open([&] { done += "received"; }, {});
    EXPECT_TRUE(mayReceive(popup));
    // The shop action is empty, so the click neither runs anything nor closes the popup: the next
    // line still finds it, with Receive shown and Shop hidden.
    popup->OnClickSeasonPassGotoShop();
    EXPECT_EQ(LookAndClose(), "Story Name Receive");
    open([&] { done += "received"; }, {})->OnClickSeasonPassReceiveReward();
    EXPECT_FALSE(Popup());

    popup = open({}, [&] { done += ", shop"; });
    EXPECT_FALSE(mayReceive(popup));
    EXPECT_TRUE(popup->Owner().FindByName("Shop")->IsActiveSelf());
    // The reverse case: without a receive action the button is not interactable, and even a direct
    // call leaves the popup open for the shop click below.
    popup->OnClickSeasonPassReceiveReward();
    ASSERT_TRUE(Popup());
    popup->OnClickSeasonPassGotoShop();
    EXPECT_FALSE(Popup());
    // Four clicks were made, but the two with an empty action added nothing, and each of the
    // others ran once.
    EXPECT_EQ(done, "received, shop");
}

} // namespace
} // namespace game
