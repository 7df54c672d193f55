/// The whole client with the sample's built-in content, for tests in C++ of what a journey can't see or stage.
/// It has no graphics context, no servers, no platform SDK and no scene, unless a test asks for one.
///
/// It speaks English. Each text of the downloaded content reads as its key, so that no test depends on the wording; a
/// key that the sample lacks is an error.
#pragma once

#include "client/Client.h"
#include "client/script/ScriptPlayer.h"
#include "engine/content/bundles/BundleFile.h"
#include "engine/objects/Engine.h"
#include "tables/TableFile.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "tests/EngineFixture.h"
#include "tests/SampleContent.h"
#include "tests/assets/ServeBundle.h"
#include "tests/client/KeptPreparations.h"

namespace game {

class RunningClient : public EngineFixture {
protected:
    explicit RunningClient(std::string firstScene = "", engine::Drawing drawing = engine::Drawing::Nothing)
        : m_client({.contentFolders = {"sample/content/Resources"},
                    .dataFolder = m_folder.Path(),
                    .firstScene = std::move(firstScene),
                    .usesSdk = false,
                    .drawing = drawing,
                    .sound = ClientSound::Silent}) {
        KeepPreparations();
        ServeContent();
        LoadTexts();
    }
    ~RunningClient() override { StringMng::SetMissingTextsAreErrors(false); }

    /// What the test has written to "Content" by now goes before the sample's.
    void ServeContent() { UseSampleResources(m_folder, {m_folder.Path() + "/Content"}); }

    /// Lines of a journey, as "touch Close".
    void Play(std::string_view script) { m_player.Play(script); }
    void Pass(double seconds) { m_player.Pass(seconds); }
    /// Within a minute of the client's time.
    void WaitUntil(const std::function<bool()>& isSo) override {
        ASSERT_EQ(m_player.Await(60.0, [&] { return isSo() ? "" : "the wait ran out"; }), "");
    }

    TemporaryFolder m_folder;
    Client m_client;
    engine::Engine& m_engine = m_client.GetEngine();
    ScriptPlayer m_player{m_engine};

private:
    static std::string TableOfKeys(const std::string& path) {
        const JoinedContent& content = *JoinedSample(JoinedContent::Half::Downloaded);
        const auto file = static_cast<size_t>(std::ranges::find(content.Paths(), path) - content.Paths().begin());
        const std::unique_ptr<TableFile> texts = TableFile::FromText(*content.Read(file));
        std::string keys = "Key,text\nstring,string\n";
        for (std::vector<VariableType> cells; texts->ReadRow(cells);)
            keys += engine::Format("{0},{0}\n", std::get<std::string_view>(cells[0]));
        return keys;
    }

    void LoadTexts() {
        LocalizationManager::Instance().Initialization();
        LocalizationManager::Instance().ChangeLanguage("English");
        StringMng::Instance().Initialization();

        const std::string path = LocalizationManager::Instance().currentLocalizeInfo().stringTableAssetPath();
        static const std::string keys = TableOfKeys(path);
        ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/texts", {{path, keys}}));
        ServeBundles(m_folder.Path(), {{"texts", "texts", {path}, {}}});
        StringMng::Instance().InitializationPost();
        StringMng::Instance().LoadFontByLoadType(LoadType::Required, FontData::From::Client); // that has dropped them
        StringMng::SetMissingTextsAreErrors(true);
    }
};

} // namespace game
