/// The texts of comics: in Japanese they run from top to bottom, in columns from right to left.
///
/// Labels know lines only, so the text becomes a grid: its first line is the rightmost column, and every cell ends with
/// a tab. The tab stops of the label make the columns: a full letter passes one stop and ends at the second, so half a
/// column must be narrower than the letter (`m_tabWidth = 0.75`).
#pragma once

#include "tables/localize/LocalizeText.h"

namespace game {

class LocalizeMeshTextToon : public LocalizeMeshText {
    ENGINE_CLASS(LocalizeMeshTextToon, LocalizeMeshText)

public:
    /// The grid. Colour tags go with each letter that they colour.
    static std::string SetVerticalIdeographic(std::string_view text);

protected:
    const std::string& FontName() const override;
    void SetLabelText(std::string_view text) override;

private:
    bool IsVertical() const;

    bool useVerticalLayout = true;
    std::string verticalLayoutFontName;
};

} // namespace game
