// Labels, pictures and parts of templates in the current language.

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/draw/assets/Picture.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "engine/objects/Instantiate.h"
#include "tables/localize/LocalizeMeshTextToon.h"
#include "tables/localize/LocalizeObject.h"
#include "tests/tables/localize/LanguageFixture.h"

using namespace game;

namespace {

// Builds small objects from template text and checks what their localizing components make of
// labels, pictures, materials and child objects. A test first serves content and picks a language,
// then makes the object, because the components apply the language as they are created. To change
// language, a test therefore makes a new object. Templates marked inactive put that creation step
// off until SetActive, which leaves room to set things up before it.
class LocalizeComponentTest : public LanguageTest {
protected:
    static engine::Ref<engine::GameObject> Make(const std::string& text) {
        return engine::Instantiate(engine::TextForm::ReadTemplate(File(text)));
    }
};

} // namespace

TEST_F(LocalizeComponentTest, LabelsShowTextsByIdOrAsTheyAre) {
    Serve("sample/content");
    Speak("English");
    // Without an id the label keeps its own text, and only the font and outline come from "Title".
    const engine::Ref<engine::GameObject> object =
        Make(R"(object A { Label { m_text = "Sample" } LocalizeMeshText { fontName = "Title" } })");
    const auto text = object->GetComponent<LocalizeText>();
    const auto label = object->GetComponent<engine::Label>();
    EXPECT_EQ(label->Text(), "Sample");
    EXPECT_EQ(label->GetFont(), StringMng::Instance().GetMeshTextFontInfo("Title").font);
    EXPECT_EQ(label->OutlineWidth(), 8.0f);

    text->SetTextByTableID("WANTED_TOAST_NAME", {"Nora"});
    EXPECT_EQ(label->Text(), "Found by Nora");
    // The id of the last SetTextByTableID is still known, so new arguments fill the same format.
    text->SetTextByFormat({"Ada"});
    EXPECT_EQ(text->text(), "Found by Ada");
    // Without arguments the placeholder is shown as it stands.
    text->SetTextByTableID("WANTED_TOAST_NAME");
    EXPECT_EQ(label->Text(), "Found by {0}");
    text->SetTextByTableID("NOWHERE");
    EXPECT_EQ(label->Text(), "NOWHERE");
    // SetText takes its argument literally, though BTN_OK is also a key. It forgets the id too, so
    // the SetTextByFormat that follows has no format and leaves the label empty.
    text->SetText("BTN_OK");
    EXPECT_EQ(label->Text(), "BTN_OK");
    text->SetTextByFormat({1});
    EXPECT_EQ(label->Text(), "");
    text->SetColor(engine::Color::Black());
    EXPECT_EQ(label->GetColor(), engine::Color::Black());

    // RemoveFont clears a text that came from the table but leaves one set directly. The empty id
    // picks the SetText branch below.
    for (const auto& [id, left] : {std::pair("BTN_OK", ""), {"", "Nora"}}) {
        *id ? text->SetTextByTableID(id) : text->SetText("Nora");
        EXPECT_TRUE(text->RemoveFont());
        EXPECT_EQ(label->Text(), left);
        EXPECT_FALSE(label->GetFont());
    }

    // Labels in a font that ships with the client read the texts that do.
    EXPECT_EQ(Make(R"(object B { SceneLabel {} Text3DLocalize { id = "BUILT_IN_TITLE" fontName = "Default" } })")
                  ->GetComponent<engine::SceneLabel>()
                  ->Text(),
              "Notice");
    // An unknown font name counts as not built in, so the downloaded texts are read, where BTN_OK
    // is "OK".
    EXPECT_EQ(Make(R"(object C { Label {} LocalizeUIText { id = "BTN_OK" fontName = "Unknown" } })")
                  ->GetComponent<engine::Label>()
                  ->Text(),
              "OK");
}

TEST_F(LocalizeComponentTest, LongTextsAreShortened) {
    Serve("sample/content");
    Speak("Japanese");
    // The limit counts UTF-16 units, and the dots come on top of it. A text of exactly the limit
    // stays whole, 0 leaves just the dots, and -1 means no limit. 海 and 😀 take 1 + 2 = 3 units, so
    // 山 is cut although it is only the third letter.
    const std::tuple<int, const char*, const char*> cases[] = {{5, "1234567", "12345..."},
                                                               {5, "12345", "12345"},
                                                               {0, "1", "..."},
                                                               {-1, "1234567", "1234567"},
                                                               {3, "海😀山", "海😀..."}};
    for (const auto& [limit, text, expected] : cases) {
        // The object starts inactive so that SetText runs before the component's creation step.
        const auto object = Make("object A { active false Label {} LocalizeUITextWithLimitation { charLimitCount = " +
                                 std::to_string(limit) + " } }");
        object->GetComponent<LocalizeText>()->SetText(text);
        object->SetActive(true); // what was set before the creation step stays
        EXPECT_EQ(object->GetComponent<engine::Label>()->Text(), expected);
    }
}

TEST_F(LocalizeComponentTest, ComicsAreWrittenInColumnsInJapaneseOnly) {
    // Each line becomes a column, from right to left: "AB" and "C" give a first row of Ｃ, Ａ and a
    // second with only Ｂ. Capitals turn full-width, a long-vowel mark becomes an upright stroke,
    // and a pair such as !? shares one cell. A colour tag is closed and reopened around each cell,
    // since its letters end up in separate rows. In "a<b" the sign begins no tag and gets a cell
    // like any letter.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"AB\nC", "Ｃ\tＡ\t\n\t\tＢ\t\n"},
        {"え!?⁉！！", "え\t\n!?\t\n!?\t\n!!\t\n"},
        {"カー!", "カ\t\nＩ\t\n!\t\t\n"},
        {"｢あ｣", "｢\t\t\nあ\t\n\t｣\t\n"},
        {"1<color=red>海 Z</color>2",
         "1\t\n<color=red>海</color>\t\n<color=red> \t</color>\t\n<color=red>Ｚ</color>\t\n2\t\n"},
        {"뷁😀", "뷁\t\n😀\t\n"},
        {"a<b", "a\t\n<\t\nb\t\n"},
    };
    // The conversion itself doesn't ask for the language; the component below decides whether to
    // use it.
    for (const auto& [text, grid] : cases)
        EXPECT_EQ(LocalizeMeshTextToon::SetVerticalIdeographic(text), grid) << text;

    Serve("sample/content");
    const char* const bubble = R"(object A { Label { m_text = "AB" } LocalizeMeshTextToon {} })";
    Speak("Japanese");
    EXPECT_EQ(Make(bubble)->GetComponent<engine::Label>()->Text(), "Ａ\t\nＢ\t\n");
    Speak("Korean");
    EXPECT_EQ(Make(bubble)->GetComponent<engine::Label>()->Text(), "AB");
}

TEST_F(LocalizeComponentTest, PartsOfTemplatesFollowTheLanguage) {
    // Japan starts active and the others don't, so the component has to switch parts off as well
    // as on.
    const char* const parts = R"(object A {
        LocalizeSceneObject {
            m_Fallback = @Other
            m_Variants = [{ m_Key = "Japanese" m_SceneObject = @Japan }, { m_Key = "Korean" m_SceneObject = @Korea }]
        }
        object Japan {} object Korea { active false } object Other { active false }
    })";
    // The digits are the active flags of Japan, Korea and Other in that order. English has no
    // variant, so the fallback is shown: "001".
    const std::pair<const char*, const char*> cases[] = {{"Japanese", "100"}, {"Korean", "010"}, {"English", "001"}};
    // ChangeLanguage needs the language table, which is read here.
    LocalizationManager::Instance().Initialization();
    for (const auto& [language, shown] : cases) {
        LocalizationManager::Instance().ChangeLanguage(language);
        const engine::Ref<engine::GameObject> object = Make(parts);
        m_engine.RunFrame();
        std::string active;
        for (const engine::Ref<engine::GameObject>& part : object->Children())
            active += part->IsActiveSelf() ? '1' : '0';
        EXPECT_EQ(active, shown) << language;
    }
}

TEST_F(LocalizeComponentTest, PicturesFollowTheLanguage) {
    // The pictures look the same and are told apart by name only.
    for (const char* name : {"Common", "Korean"})
        m_folder.Write(std::string("content/Assets/Resources/Table/") + name + ".png", engine::Picture(2, 2).ToPng());
    UseSampleResources(m_folder, {m_folder.Path() + "/content/Assets/Resources/Table"});
    Serve(m_folder.Path() + "/content");
    LocalizationManager::Instance().Initialization();

    // English has an entry without a picture and Japanese has none at all; both end with the
    // fallback. In the texture's lists, "Default" serves languages that aren't named.
    const char* const parts = R"(object A {
        active false
        Image {}
        LocalizeSprite {
            m_Fallback = "Common"
            m_Variants = [{ m_Key = "Korean" m_Object = "Korean" }, { m_Key = "English" }]
            m_OnCreation = [@/:Image.SetSprite]
        }
        LocalizeTexture {
            localizedNameList = ["Default", "Korean"]
            localizedPathList = ["Assets/Resources/Table/Common.png", "Assets/Resources/Table/Korean.png"]
            isLocalized = true
            materialName = "Sign"
            textureName = "_MainTex"
        }
    })";
    const std::pair<const char*, const char*> cases[] = {
        {"Japanese", "Common"}, {"Korean", "Korean"}, {"English", "Common"}};
    for (const auto& [language, picture] : cases) {
        SCOPED_TRACE(language);
        LocalizationManager::Instance().ChangeLanguage(language);
        const engine::Ref<engine::GameObject> object = Make(parts);
        // The renderer and its materials have to be there before SetActive, because the texture is
        // put in during the creation step.
        const engine::Ref<engine::MeshRenderer> renderer = object->AddComponent<engine::MeshRenderer>();
        const engine::Ref<engine::Material> sign = engine::Material::Make("Unlit");
        // The component looks for "Sign", so a part of the material's name is enough.
        sign->SetName("RoadSign");
        renderer->SetSharedMaterials({sign, engine::Material::Make("Unlit")});

        object->SetActive(true);
        EXPECT_EQ(object->GetComponent<engine::Image>()->GetSprite()->Name(), picture);
        // The texture goes into the renderer's own copy, so other users of the shared material
        // don't change with it.
        EXPECT_EQ(renderer->Materials()[0]->MainTexture()->Name(), picture);
        EXPECT_FALSE(sign->Values().Has("_MainTex")) << "the shared material stays as it is";
    }
}
