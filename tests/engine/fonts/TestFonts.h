/// The fonts that the tests write with, from Debian's packages fonts-nanum and fonts-noto-cjk.
#pragma once

#include "engine/fonts/Font.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace engine {

inline const std::string NanumPath = "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf";
inline const std::string NotoPath = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";

// The values are used as the index of a face within the collection file, so their order matters.
enum NotoFace { NotoJapanese, NotoKorean, NotoSimplifiedChinese };

class FontTest : public testing::Test {
protected:
    // Loads the faces once for a whole suite. The statics are shared with derived fixtures, whose
    // suites load them again after the teardown has let them go.
    static void SetUpTestSuite() {
        s_nanum = FontFace::FromFile(NanumPath);
        s_noto = FontFace::FromFile(NotoPath, NotoKorean);
        ASSERT_TRUE(s_nanum && s_noto) << "install fonts-nanum and fonts-noto-cjk";
    }
    static void TearDownTestSuite() { s_nanum = s_noto = nullptr; }

    static inline std::shared_ptr<FontFace> s_nanum;
    static inline std::shared_ptr<FontFace> s_noto;
};

} // namespace engine
