/*
 * Loads assets from a folder of files and checks how they are found, shared, kept and released, at
 * once and over frames, and how scenes are built from content. Tests write their files first, then
 * load and compare. A Ref only watches an asset and turns empty when it is destroyed; an AssetRef
 * held by a test, or a field of something in use, keeps it through UnloadUnused. Expected problems
 * must be taken from the fixture, or it fails the test.
 */
#include "engine/content/Resources.h"
#include "engine/content/TextAsset.h"
#include "engine/content/text/TextReferences.h"
#include "engine/objects/Instantiate.h"
#include "engine/objects/Scenes.h"
#include "tests/engine/content/ContentFixture.h"

namespace engine {

namespace {

using ResourcesTest = ContentTest;

/// A loader's own making: a text's words as assets of their own, and the text itself from the same file.
class Words : public Asset {
    ENGINE_CLASS(Words, Asset)

public:
    // Asks for the text by the source's own path, so that it is the same asset that others get for
    // this file. The path has to yield a TextAsset, as its bytes are used at once. The first word
    // ends at the first blank; without one, the whole text is taken.
    static Ref<Object> Read(const AssetSource& source) {
        auto* words = new Words;
        words->m_text = static_cast<TextAsset*>(source.find(source.path, TextAsset::Class()).Get());
        words->m_first = TextAsset::Make("first", words->m_text->Bytes().substr(0, words->m_text->Bytes().find(' ')));
        return words;
    }
    AssetRef<TextAsset> m_text;
    AssetRef<TextAsset> m_first;
};
CLASS_TABLE(Words, FIELD(m_text), FIELD(m_first))

TEST_F(ResourcesTest, OnePathAnswersByClassAndExactCase) {
    // The three bytes in front are the UTF-8 byte order mark. Text() drops them, while Bytes()
    // counts them: 3 + 9 = 12.
    Write("Table/Prices.txt", "\xEF\xBB\xBFid,price\n");
    Write("Table/Prices.asset", "Table { m_rows = [{}] }");
    Write("Frame.prefab", "object Other { Label {} }");
    const Ref<TextAsset> text = Resources::Load<TextAsset>("Table/Prices");
    EXPECT_EQ(text->Text(), "id,price\n");
    EXPECT_EQ(text->Bytes().size(), 12u);
    EXPECT_EQ(text->Name(), "Prices");
    EXPECT_EQ(Resources::Load<Table>("Table/Prices")->m_rows.size(), 1u);
    EXPECT_EQ(Resources::Load<TextAsset>("Table/Prices"), text);
    // The root object is named after the file, not "Other" as the text has it.
    EXPECT_EQ(Resources::Load<GameObject>("Frame")->Name(), "Frame");
    EXPECT_EQ(&Resources::Load<Label>("Frame")->Owner(), Resources::Load<GameObject>("Frame").Get());

    // A class that does not fit gives an empty Ref and no logged problem.
    EXPECT_FALSE(Resources::Load<GameObject>("Table/Prices"));
    EXPECT_FALSE(Resources::Load<Sample>("Frame"));
    // Case counts here, unlike for a full path within a bundle.
    EXPECT_FALSE(Resources::Load<TextAsset>("table/prices"));
    EXPECT_FALSE(Resources::Load<TextAsset>("../Table/Prices"));
}

TEST_F(ResourcesTest, UnloadingSparesWhatIsUsed) {
    for (const char* name : {"Held", "Live", "Loose"})
        Write(std::string(name) + ".asset", "Table {}");
    // These two refer to each other, so that keeping one keeps both, and the loop alone must not
    // keep either.
    Write("Outer.asset", "Table { m_other = \"Inner\" }");
    Write("Inner.asset", "Table { m_other = \"Outer\" }");
    Write("Template.prefab", "object T { object Child { Sample {} } }");
    Write("User.prefab", "object U { Sample { m_template = none } }");

    AssetRef<Table> held = Resources::Load<Table>("Held");
    const Ref<Table> outer = Resources::Load<Table>("Outer");
    AssetRef<Table> outerHold = outer;
    // Nothing holds inner directly; it lives through the field of outer.
    const Ref<Table> inner = Resources::Load<Table>("Inner"), loose = Resources::Load<Table>("Loose");
    // A live component's field refers to a part deep inside a template.
    const Ref<GameObject> user = Instantiate(Resources::Load<GameObject>("User"));
    const Ref<GameObject> used = Resources::Load<GameObject>("Template");
    // A reference to a part inside the template has to keep the whole template.
    user->GetComponent<Sample>()->m_template = used->Child(0)->GetComponent<Sample>();
    // An object that is switched off still counts as a user.
    user->SetActive(false);

    Resources::UnloadUnused();
    EXPECT_FALSE(loose);
    EXPECT_TRUE(held && outer && inner && used);

    held = nullptr;
    // With its only user gone, the template may go too. The call destroys at once, so no frame is
    // needed in between.
    DestroyNow(user);
    Resources::UnloadUnused();
    EXPECT_FALSE(used);
    EXPECT_TRUE(inner);
    EXPECT_TRUE(Resources::Load<Table>("Held")); // made anew

    // Two that only hold each other are held by nobody.
    outerHold = nullptr;
    Resources::UnloadUnused();
    EXPECT_FALSE(inner || outer);
}

TEST_F(ResourcesTest, WhatALoaderMakesBesideGoesWithTheAsset) {
    // From here a .txt file answers to two classes, with Words made by the loader above.
    AssetLoaders::Register(".txt", Words::Class(), Words::Read);
    Write("Say.txt", "one two");
    // Only the first word is held, not the Words it came from. The unloading below therefore takes
    // the whole text and spares this part.
    AssetRef<TextAsset> first = Resources::Load<Words>("Say")->m_first;
    const Ref<TextAsset> text = Resources::Load<TextAsset>("Say");
    EXPECT_EQ(Resources::Load<Words>("Say")->m_text, text);
    const Ref<TextAsset> part = first;
    Resources::UnloadUnused();
    EXPECT_TRUE(part);
    EXPECT_FALSE(text);
    m_engine.RunFrame(); // what is destroyed holds others until it is freed
    first = nullptr;
    Resources::UnloadUnused();
    EXPECT_FALSE(part);
}

TEST_F(ResourcesTest, LoadsOverFramesGiveTheSameAsset) {
    // A and B name each other as templates, so the load has to cope with a loop besides the table
    // and the copied prefab.
    Write("A.prefab", "object A { Sample { m_table = \"T\" m_template = \"B\" } copy \"C\" {} }");
    Write("B.prefab", "object B { Sample { m_template = \"A\" } }");
    Write("C.prefab", "object C { Label {} }");
    Write("T.asset", "Table { m_rows = [{}] }");
    const std::shared_ptr<AssetLoad> load = Resources::LoadOverFrames("A", GameObject::Class());
    EXPECT_FALSE(load->IsDone());
    EXPECT_EQ(load->Progress(), 0.0f);
    Finish(*load);
    EXPECT_EQ(load->Progress(), 1.0f);
    const Ref<GameObject> loaded = load->Get<GameObject>();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded, Resources::Load<GameObject>("A"));
    EXPECT_EQ(loaded->GetComponent<Sample>()->m_table->m_rows.size(), 1u);
    // Following the template twice must lead back to the same component, not to a second copy of
    // A.
    EXPECT_EQ(loaded->GetComponent<Sample>()->m_template->m_template, loaded->GetComponent<Sample>());

    // One that is asked for at once while it is being read.
    const std::shared_ptr<AssetLoad> late = Resources::LoadOverFrames("B", TextAsset::Class());
    // The folders are set anew while a load is still under way; that load must finish all the
    // same.
    Resources::SetFolders({m_folder.Path()});
    const std::shared_ptr<AssetLoad> again = Resources::LoadOverFrames("C", GameObject::Class());
    const Ref<GameObject> atOnce = Resources::Load<GameObject>("C");
    Finish(*again);
    EXPECT_EQ(again->GetAsset(), atOnce);
    Finish(*late);
    EXPECT_FALSE(late->GetAsset());
    // Left running on purpose: the fixture is taken down with a load still under way.
    const std::shared_ptr<AssetLoad> leftUndone = Resources::LoadOverFrames("A", GameObject::Class());
}

TEST_F(ResourcesTest, AListenersAssetCountsAsReferred) {
    // The class of "T" is not written in the text but follows from ShowTable's parameter, a Ref to
    // a Table. The 3 given to Show is no asset and is not listed.
    const TextDocument document(R"(object A { Label { m_onTap = [@A:Label.Show(3) @A:Label[0].ShowTable("T")] } })");
    const std::vector<AssetPath> referred = AssetsReferredBy(document);
    ASSERT_EQ(referred.size(), 1u);
    EXPECT_EQ(referred[0].path, "T");
    EXPECT_EQ(referred[0].assetClass, &Table::Class());
}

TEST_F(ResourcesTest, ScenesComeFromContent) {
    // Two objects are called Sign, and the reference to @Sign must go to the first. Door refers to
    // it before it appears in the text.
    Write("Scenes/Lobby.scene", R"(
        object Door { Sample { m_labels = [@Sign:Label] m_table = "T" } }
        object Sign { Label {} }
        object Sign { active false })");
    Write("LoadingScene.scene", "// nothing");
    Write("T.asset", "Table {}");
    Write("Broken.scene", "object");
    Resources::ServeScenes();

    // The bare name is enough to find the scene in its folder; the scene's own name is still
    // "Scenes/Lobby".
    Scenes::Load("Lobby");
    m_engine.RunFrames(2);
    // The object that is switched off counts among the roots as well.
    ASSERT_EQ(Scenes::Active().Roots().size(), 3u);
    const Ref<Sample> door = Scenes::Active().Roots()[0]->GetComponent<Sample>();
    EXPECT_EQ(&door->m_labels[0]->Owner(), Scenes::Active().Roots()[1].Get());
    EXPECT_TRUE(door->m_table);

    // A file with nothing but a comment is a valid, empty scene, and it replaces the one before.
    const std::shared_ptr<SceneLoad> loading = Scenes::LoadOverFrames("LoadingScene");
    Finish(*loading);
    EXPECT_TRUE(loading->Succeeded());
    EXPECT_TRUE(Scenes::Active().Roots().empty());
    Finish(*Scenes::LoadOverFrames("Scenes/Lobby"));
    EXPECT_EQ(Scenes::Active().Roots().size(), 3u);

    const std::shared_ptr<SceneLoad> broken = Scenes::Load("Broken");
    m_engine.RunFrame();
    EXPECT_FALSE(broken->Succeeded());
    // A scene that cannot be read leaves the active one in place.
    EXPECT_EQ(Scenes::Active().Name(), "Scenes/Lobby");
    EXPECT_EQ(TakeProblems().front(), "Broken.scene:1:1: the object's name stands here");
}

} // namespace

} // namespace engine
