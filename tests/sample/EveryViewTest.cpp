// The sample's content as a whole, and every view of its view tables in every language. For one view alone:
//
//     VIEW=ShopUI ./test -R EveryView

#include "client/Client.h"
#include "devtools/packing/ContentCheck.h"
#include "engine/base/Files.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/content/text/ObjectPath.h"
#include "engine/objects/Instantiate.h"
#include "tables/TableFile.h"
#include "tables/localize/LocalizeText.h"
#include "tests/tables/localize/LanguageFixture.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/widgets/ScrollingText.h"

#include <cstdlib>
#include <filesystem>
#include <set>
#include <sstream>

namespace game {

namespace {

using engine::GameObject;
using engine::Ref;

/// Whatever is logged fails these tests, warnings too: unbound parts, missing assets, keys that are given twice.
class SampleContentTest : public LanguageTest {
protected:
    SampleContentTest() {
        NameLayers();
        RegisterAllAssets();
    }

    const std::shared_ptr<JoinedContent> m_downloaded =
        std::make_shared<JoinedContent>("sample/content", JoinedContent::Half::Downloaded);
};

TEST_F(SampleContentTest, ThePackerFindsNoFault) {
    const auto builtIn = std::make_shared<JoinedContent>("sample/content", JoinedContent::Half::BuiltIn);
    EXPECT_TRUE(engine::VerifyContent(m_downloaded, ShippedTable));
    EXPECT_TRUE(engine::VerifyContent(builtIn, ShippedTable));
    CheckContent("sample/content", *m_downloaded, *builtIn);
}

/// What a source names in the way of texts, as SHOP_TITLE, without what it calls a setting, a stored value, a quest of
/// the settings or an indicator. Names that the code goes on to lengthen don't count.
std::vector<std::string> TextKeysIn(const std::filesystem::path& source) {
    constexpr std::string_view Others[] = {"Config", "ndicator", "Balance(", "Key = ", "KEY = ", " KEY_", "QuestID = "};
    std::string code;
    std::istringstream lines(*engine::Files::Read(source));
    for (std::string line; std::getline(lines, line);)
        code += line.substr(0, line.find("//")) + '\n';

    std::vector<std::string> keys;
    for (size_t quote = code.find('"'), last = 0; quote != code.npos; quote = code.find('"', last)) {
        const std::string_view before = std::string_view(code).substr(last, quote - last);
        last = quote + 1;
        const size_t end = code.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_", last);
        const std::string name = code.substr(last, end - last);
        if (code[end] != '"' || name.find('_') == name.npos || name.front() == '_' || name.back() == '_') continue;
        const bool isLengthened = code[code.find_first_not_of(" \n", end + 1)] == '+';
        const auto stands = [&](std::string_view other) { return before.find(other) != before.npos; };
        if (!isLengthened && std::ranges::none_of(Others, stands)) keys.push_back(name);
    }
    return keys;
}

TEST_F(SampleContentTest, HasTheTextsThatTheSourcesName) {
    const JoinedContent builtIn("sample/content", JoinedContent::Half::BuiltIn);
    std::set<std::string> cells; // of the texts, and of the settings that the sources name too
    for (const JoinedContent* content : {&std::as_const(*m_downloaded), &builtIn})
        for (size_t file = 0; file < content->Paths().size(); ++file) {
            if (!content->Paths()[file].ends_with(".csv")) continue;
            const std::string table = *content->Read(file);
            for (size_t start = 0, end = 0; end != table.npos; start = end + 1)
                cells.insert(table.substr(start, (end = table.find_first_of(",\n", start)) - start));
        }
    size_t found = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::string path = file.path();
        const bool isOfGame = !path.starts_with("src/engine/") && !path.starts_with("src/logs/") &&
                              (!path.starts_with("src/sdk/") || path.starts_with("src/sdk/game/"));
        if (!file.is_regular_file() || !isOfGame) continue;
        for (const std::string& key : TextKeysIn(file.path())) {
            ++found;
            EXPECT_TRUE(cells.contains(key)) << path << " names the text " << key << ", which isn't there";
        }
    }
    EXPECT_GT(found, 500u);
}

void ForEachObject(GameObject& object, const std::function<void(GameObject&)>& visit) {
    visit(object);
    for (const Ref<GameObject>& child : object.Children())
        ForEachObject(*child, visit);
}

/// Leaves what lays out and shows texts. The view's own code wants servers and data: journeys run it.
void KeepOnlyTheLook(GameObject& object) {
    const std::vector<Ref<engine::Component>> components(object.Components().begin(), object.Components().end());
    for (const Ref<engine::Component>& component : components) {
        const bool isLook = component->As<engine::CanvasRect>() || component->As<engine::Graphic>() ||
                            component->As<engine::LayoutGroup>() || component->As<engine::LayoutElement>() ||
                            component->As<engine::ContentSizeFitter>() || component->As<engine::AspectFitter>() ||
                            component->As<LocalizeText>();
        if (!isLook) engine::DestroyNow(component);
    }
}

/// Empty for a text that fits. A label that cuts its text, or has no size at all, is meant to be too small.
std::string OverflowOf(const engine::Label& label) {
    constexpr float Tolerance = 1.0f;
    const engine::Rect box = label.Place().Rectangle();
    const std::vector<engine::TextLine>& lines = label.Placed().Lines();
    if (lines.empty() || label.Overflow() != engine::TextOverflow::Overflow) return {};
    const float width = std::ranges::max(lines, {}, &engine::TextLine::width).width;
    // A single line may be higher than its box: much of its height is the gap to the next line.
    const float height = lines.size() == 1 ? label.Placed().Size() : lines.front().top - lines.back().bottom;
    const bool isTooWide = box.width > 0 && width > box.width + Tolerance;
    const bool isTooHigh = box.height > 0 && height > box.height + Tolerance;
    if (!isTooWide && !isTooHigh) return {};
    return engine::Format("\"{0}\" takes {1:0} x {2:0} in a box of {3:0} x {4:0}", label.Text(), width, height,
                          box.width, box.height);
}

class EveryViewTest : public SampleContentTest {
protected:
    EveryViewTest() {
        engine::Canvas::Join(m_engine);
        const std::string joined = m_folder.Path() + "/downloaded";
        EXPECT_TRUE(m_downloaded->WriteJoinedFiles(joined));
        UseSampleResources(m_folder, {joined + "/Assets/Resources", "sample/content/Assets/Resources"});
        Serve("sample/content");
        StringMng::SetMissingTextsAreErrors(false); // they are named here, with their view
        m_canvas->AddComponent<engine::Canvas>()->SetMode(engine::CanvasMode::World);
        engine::CanvasRect::Of(*m_canvas).SetSizeDelta({720, 1280});
    }

    static std::vector<ViewTable::Item> WantedViews() {
        const char* const only = std::getenv("VIEW");
        std::vector<ViewTable::Item> views;
        for (const char* table : {"Table/ViewTable", "ViewTable/ViewTable"})
            for (const ViewTable::Item& view : engine::Resources::Load<ViewTable>(table)->views())
                if (!only || view.name() == only) views.push_back(view);
        return views;
    }

    /// First as the template shows it, then with all that it hides at the start.
    void Check(const Ref<GameObject>& source, const std::string& name) {
        m_canvas->SetActive(false);
        const Ref<GameObject> view = engine::Instantiate(source, m_canvas);
        std::set<GameObject*> done;
        for (const Ref<ScrollingText>& scrolling :
             view->GetComponentsInChildren<ScrollingText>(engine::Search::WithInactive))
            ForEachObject(scrolling->Owner(), [&](GameObject& object) { done.insert(&object); });
        ForEachObject(*view, KeepOnlyTheLook);
        m_canvas->SetActive(true);

        const auto checkShown = [&](GameObject& object) {
            if (!object.IsActive() || !done.insert(&object).second) return;
            if (const std::string fault = FaultOf(object); !fault.empty())
                ADD_FAILURE() << name << ", " << engine::PathFromRoot(*view, object) << ": " << fault;
        };
        engine::Canvas::UpdateAll();
        ForEachObject(*view, checkShown);
        ForEachObject(*view, [](GameObject& object) { object.SetActive(true); });
        engine::Canvas::UpdateAll();
        ForEachObject(*view, checkShown);
        engine::DestroyNow(view);
    }

    static std::string FaultOf(const GameObject& object) {
        const Ref<LocalizeText> text = object.GetComponent<LocalizeText>();
        if (text && !text->TextId().empty() && text->text() == text->TextId())
            return "there is no text for the key " + text->TextId();
        const Ref<engine::Label> label = object.GetComponent<engine::Label>();
        // What stands for arguments is longer or shorter than they will be.
        return label && label->Text().find('{') == std::string::npos ? OverflowOf(*label) : "";
    }

    const Ref<GameObject> m_canvas = GameObject::Make("Canvas");
};

TEST_F(EveryViewTest, HasItsPartsAndTextsThatFit) {
    const std::vector<ViewTable::Item> views = WantedViews();
    ASSERT_FALSE(views.empty()) << "no view table knows that view";
    std::vector<engine::AssetRef<GameObject>> templates;
    for (const ViewTable::Item& view : views) {
        templates.emplace_back(
            engine::Resources::Load<GameObject>(view.isBuiltIn() ? view.resourcePath() : view.assetPath()));
        EXPECT_TRUE(templates.back()) << view.name() << " can't be made";
    }
    for (const std::string language : {"English", "Korean", "Japanese", "Chinese"}) {
        engine::Settings::SetText(LocalizationManager::LanguagePrefsKey, language);
        LocalizationManager::Instance().Initialization();
        Run(StringMng::Instance().InitializationAsync());
        Run(StringMng::Instance().InitializationPostFontAsync());
        Run(StringMng::Instance().InitializationPostStringAsync());
        StringMng::Instance().LoadFontByLoadType(LoadType::Webtoon,
                                                 FontData::From::Client); // as the comics' reader does
        for (size_t view = 0; view < views.size(); ++view)
            if (templates[view]) Check(templates[view], views[view].name() + " in " + language);
    }
}

} // namespace

} // namespace game
