// Content as the client gets it: what ships with it from a folder, the rest from a packed bundle, by the catalogue.
#pragma once

#include "engine/content/Resources.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "tables/localize/LocalizationManager.h"
#include "tables/localize/StringMng.h"
#include "tests/SampleContent.h"
#include "tests/SpendProcess.h"
#include "tests/assets/ServeBundle.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "tests/tables/TableFixture.h"

namespace game {

class ContentTest : public TableTest {
protected:
    ContentTest() {
        SpendProcess();
        engine::Folders::Use(engine::Folders::Below(m_folder.Path()));
        engine::Settings::Reload();
        UseSampleResources(m_folder);
        LocalizationManager::Instance().Initialization(); // in Japanese
        StringMng::Instance().Initialization();
    }
    ~ContentTest() override {
        StringMng::SetMissingTextsAreErrors(false);
        engine::Settings::Flush(); // while the folder is still there
    }

    /// Puts the tables and fonts of a content folder into a bundle and the bundle into the catalogue.
    void Serve(const std::string& contentFolder) {
        const std::string list =
            m_folder.Write("bundles.txt", R"(all [ "Assets/Resources/Table/**", "Assets/Resources/Fonts/**" ])");
        const auto content = std::make_shared<JoinedContent>(contentFolder, JoinedContent::Half::Downloaded);
        const auto packed = engine::PackBundles(list, content, m_folder.Path());
        ASSERT_TRUE(packed);
        ServeBundle(m_folder.Path(), packed->front(), "Assets/Resources");
        StringMng::SetMissingTextsAreErrors(true);
    }

    TemporaryFolder m_folder;
};

} // namespace game
