#include "engine/canvas/Image.h"
#include "engine/content/text/TextForm.h"
#include "tables/localize/LocalizeText.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/ViewDraft.h"

using namespace game;
using engine::GameObject;
using engine::Ref;

namespace {

class Kiosk : public ViewControllerInMain {
    ENGINE_CLASS(Kiosk, ViewControllerInMain)

public:
    Ref<engine::Button> buy;
    Ref<engine::Image> m_goods;
    Ref<LocalizeText> m_priceTag;
    std::vector<Ref<GameObject>> shelves;
};
CLASS_TABLE(Kiosk, FIELD(buy), FIELD(m_goods), FIELD(m_priceTag), FIELD(shelves))

class ViewDraftTest : public ViewTest {};

TEST_F(ViewDraftTest, HasAnObjectForEachPartOfTheClass) {
    m_folder.Write("Content/UI/Parts/Button.prefab",
                   "object Button { CanvasRect { m_sizeDelta = (280, 90) } Image {} Button {} object Text {} }");
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    static const engine::ClassTable* const classes[] = {&Kiosk::Class()};
    engine::Classes::Register(classes);
    const std::string text = DraftView(Kiosk::Class());
    EXPECT_NE(text.find("copy \"UI/Parts/Button\" Buy {"), std::string::npos) << text;
    EXPECT_NE(text.find("\"KIOSK_PRICE_TAG\""), std::string::npos) << text;

    engine::AssetSource source;
    source.path = "UI/Kiosk.prefab";
    source.bytes = text;
    source.find = [](std::string_view path, const engine::ClassTable& assetClass) {
        return engine::Resources::Load(path, assetClass);
    };
    const Ref<GameObject> draft = engine::TextForm::ReadTemplate(source);
    ASSERT_TRUE(draft) << text;
    const Ref<Kiosk> kiosk = draft->GetComponent<Kiosk>();
    EXPECT_EQ(kiosk->buy->Name(), "Buy");
    EXPECT_EQ(kiosk->buy->Owner().ChildCount(), 1U) << "what the template has";
    EXPECT_EQ(kiosk->m_goods->Name(), "Goods");
    EXPECT_EQ(kiosk->shelves.front()->Name(), "Shelves");
}

} // namespace
