/// Puts texts of the current language on the label of its object, in the language's font.
///
///     object Title {
///         Label {}
///         LocalizeMeshText { id = "SHOP_TITLE" fontName = "Title" }
///     }
///
/// Screens change it by `m_title->SetTextByTableID("SHOP_CLOSED")`. A label keeps the language that it was made in.
#pragma once

#include "core/ComponentEx.h"
#include "engine/base/NumberFormat.h"
#include "engine/math/Color.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class TextHolder;
}

namespace game {

struct FontRecord;

/// What the components for all kinds of labels have in common.
class LocalizeText : public ComponentEx {
    ENGINE_CLASS(LocalizeText, ComponentEx)

public:
    /// Shows a text as it is.
    void SetText(std::string text);
    /// Shows the text of an id, with the arguments filled in if there are any.
    void SetTextByTableID(std::string textId, std::vector<engine::FormatArgument> arguments = {});
    /// Fills other arguments into the text of the same id.
    void SetTextByFormat(std::vector<engine::FormatArgument> arguments);

    /// Writes the label again; true when it shows the text of an id.
    bool RefreshText();

    /// The text's id; empty while a text is shown as it is.
    const std::string& TextId() const { return id; }
    /// What the label shows.
    std::string text() const;
    engine::Color color() const;
    void SetColor(const engine::Color& color);
    /// The label on the same object, for use in the call; null if it has none.
    engine::TextHolder* label() const;

    /// The key of a font in the language's list; holds from the next `RefreshFont`.
    void SetFontName(std::string name) { fontName = std::move(name); }
    /// False when the language has no such font: the label keeps its own.
    bool RefreshFont();
    /// Lets go of the font, and of the text of an id. False without a label.
    bool RemoveFont();
    /// A label with a built-in font also reads the built-in texts.
    bool isBuiltInFont() const { return m_isBuiltInFont; }
    void SetIsBuiltInFont(bool isBuiltIn) { m_isBuiltInFont = isBuiltIn; }

protected:
    void OnCreate() override;

    virtual const std::string& FontName() const { return fontName; }
    virtual const FontRecord& FindFont(const std::string& name) const = 0;
    virtual void SetLabelText(std::string_view text);

private:
    // Templates know them by these names.
    std::string id;
    std::string fontName;

    std::string m_originalText;
    std::vector<engine::FormatArgument> m_arguments;
    bool m_isBuiltInFont = false;
};

/// For a label on a canvas, with a font that comes in several looks.
class LocalizeMeshText : public LocalizeText {
    ENGINE_CLASS(LocalizeMeshText, LocalizeText)

protected:
    const FontRecord& FindFont(const std::string& name) const override;
};

/// For a label in the 3D scene, with a font that comes in several looks.
class LocalizeMeshTextN : public LocalizeMeshText {
    ENGINE_CLASS(LocalizeMeshTextN, LocalizeMeshText)
};

/// For a label on a canvas, with a plain font.
class LocalizeUIText : public LocalizeText {
    ENGINE_CLASS(LocalizeUIText, LocalizeText)

protected:
    const FontRecord& FindFont(const std::string& name) const override;
};

/// For a label in the 3D scene, with a plain font.
class Text3DLocalize : public LocalizeUIText {
    ENGINE_CLASS(Text3DLocalize, LocalizeUIText)
};

/// Shortens texts that are too long for their place.
class LocalizeUITextWithLimitation : public LocalizeUIText {
    ENGINE_CLASS(LocalizeUITextWithLimitation, LocalizeUIText)

protected:
    void SetLabelText(std::string_view text) override;

private:
    std::int32_t charLimitCount = -1; // in UTF-16 units; below 0 there is no limit
    std::string replaceChar = "...";
};

} // namespace game
