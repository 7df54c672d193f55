// The client's texts and labels in a language of the sample.
#pragma once

#include "engine/canvas/Canvas.h"
#include "engine/content/text/TextForm.h"
#include "engine/draw/device/Display.h"
#include "tests/tables/ContentFixture.h"

namespace game {

class LanguageTest : public ContentTest {
protected:
    LanguageTest() {
        static const bool isRegistered = [] {
            engine::RegisterDrawAssets();
            engine::Classes::RegisterListed();
            engine::RegisterCanvasAssets();
            return true;
        }();
        EXPECT_TRUE(isRegistered);
    }

    /// A template or data asset in the words of its file.
    static engine::AssetSource File(std::string_view text) {
        engine::AssetSource source;
        source.path = "test";
        source.bytes = text;
        source.find = [](std::string_view path, const engine::ClassTable& assetClass) {
            return engine::Resources::Load(path, assetClass);
        };
        return source;
    }

    /// As after a start in that language.
    static void Speak(const std::string& language) {
        engine::Settings::SetText(LocalizationManager::LanguagePrefsKey, language);
        LocalizationManager::Instance().Initialization();
        StringMng::Instance().Initialization();
        StringMng::Instance().InitializationPost();
    }
};

} // namespace game
