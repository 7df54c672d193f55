/// The kinds of objects that a DialogText can hold. Each says what its tag's value is.
#pragma once

#include "camera/dialogs/DialogTextWith.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/widgets/Button.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

/// One reading, in small letters above its characters.
class DialogTextFurigana : public ComponentEx {
    ENGINE_CLASS(DialogTextFurigana, ComponentEx)

public:
    engine::Ref<engine::Label> text;
};

/// A reading. The lines of a message that has one move apart, and stay so.
class DialogTextFuriganas : public DialogTextWithType<DialogTextFurigana> {
    ENGINE_CLASS(DialogTextFuriganas, DialogTextWithType<DialogTextFurigana>)

public:
    void SetConfiguration(engine::Label& text, const DialogTextTags& tags) override;

private:
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;

    float forceLineSpacing = 1.6f;
    engine::Color color{0.0f, 0.0f, 0.0f, 0.0f}; // clear leaves the template's
};

/// A web address, which a button opens.
class DialogTextHyperLink : public DialogTextWithType<engine::Button> {
    ENGINE_CLASS(DialogTextHyperLink, DialogTextWithType<engine::Button>)
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
};

/// The path of a sprite.
class DialogTextIcons : public DialogTextWithType<engine::Image> {
    ENGINE_CLASS(DialogTextIcons, DialogTextWithType<engine::Image>)
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
};

/// The path of a sprite, which an image from a pool shows.
class DialogTextImages : public DialogTextWithType<engine::Image> {
    ENGINE_CLASS(DialogTextImages, DialogTextWithType<engine::Image>)
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
};

/// For the tag "char", the id of a character.
class DialogTextItems : public DialogTextWithType<MyItemSimple> {
    ENGINE_CLASS(DialogTextItems, DialogTextWithType<MyItemSimple>)
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
};

// Blocks, on lines of their own.

/// The path of a texture, which is shown as wide as the template.
class DialogTextRawImage : public DialogTextWithType<engine::RawImage> {
    ENGINE_CLASS(DialogTextRawImage, DialogTextWithType<engine::RawImage>)

public:
    void ConvertString(std::u16string& input, DialogTextTags& tags) override;

protected:
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;

    engine::Ref<engine::Label> messageText;

private:
    /// The template's own without a texture.
    engine::Vector2 SizeOf(const engine::Ref<engine::Texture>& texture) const;
};

/// The web address of a picture, which is shown in the template's size once it has come.
class DialogTextRawImageWithURL : public DialogTextWithType<engine::RawImage> {
    ENGINE_CLASS(DialogTextRawImageWithURL, DialogTextWithType<engine::RawImage>)

public:
    void ConvertString(std::u16string& input, DialogTextTags& tags) override;
    void RemoveAll() override;

private:
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
    engine::Routine Download(std::string url, engine::Ref<engine::RawImage> image);

    engine::Ref<engine::Label> messageText;
    std::vector<engine::RoutineHandle> m_downloads;
};

/// The name of a movie; "width" and "height" may follow.
class DialogTextVideo : public DialogTextRawImage {
    ENGINE_CLASS(DialogTextVideo, DialogTextRawImage)

public:
    void ConvertString(std::u16string& input, DialogTextTags& tags) override;
    void RemoveAll() override;

private:
    void SetItem(Characters characters, const DialogTextTagData& tagData) override;
    static int SideOf(const DialogTextTagData& tag, std::string_view key, float byDefault);
};

} // namespace game
