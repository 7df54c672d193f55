/// What turns tags of a DialogText into objects over the text. Each handler has the names of its tags and a template:
///
///     DialogTextIcons { tagNames = ["icon"], space = 4, baseObject = "UI/Dialog/Icon" }
///
/// The kinds are in DialogTextHandlers.h.
#pragma once

#include "camera/dialogs/DialogTextTagData.h"
#include "core/scene/SceneObjects.h"
#include "engine/canvas/Label.h"

namespace game {

class DialogTextWith : public ComponentEx {
    ENGINE_CLASS(DialogTextWith, ComponentEx)

public:
    static constexpr std::string_view WIDTH_TAG = "width";
    static constexpr std::string_view HEIGHT_TAG = "height";

    bool Claims(const DialogTextTagData& tag) const { return std::ranges::count(tagNames, tag.tagName) > 0; }

    virtual void RemoveAndSet(engine::Label& text, const DialogTextTags& tags);
    virtual void RemoveAll() = 0;
    /// Makes a hidden object for each of its tags, where that label has laid the tag's characters out.
    virtual void Set(engine::Label& text, const DialogTextTags& tags) = 0;
    /// Shows what belongs after that many characters. False when nothing does.
    virtual bool Show(int index) = 0;
    virtual void ShowAll() = 0;
    /// Makes room for its objects in a message that still has its tags.
    virtual void ConvertString(std::u16string& input, DialogTextTags& tags);
    /// Before a message is laid out.
    virtual void SetConfiguration(engine::Label& text, const DialogTextTags& tags) {}

    std::vector<std::string> tagNames;
    float fontSize = 0.0f; ///< How large the message's letters are.

protected:
    using Characters = std::span<const engine::TextUnit>;

    /// The default also stands for a value that is no number.
    static std::int32_t GetValueFromParameter(const DialogTextTagData::Parameters& parameters, std::string_view key,
                                              std::int32_t defaultValue);
    /// Puts a text before each of its tags, which are given by their index.
    void InsertBeforeTags(std::u16string& input, DialogTextTags& tags,
                          const std::function<std::u16string(size_t)>& insertion) const;
    /// Gives each of its tags lines of its own. `height` is asked for each, opening or closing, and counts for the
    /// latter.
    void InsertBlocks(std::u16string& input, DialogTextTags& tags, engine::Label& messageText,
                      const std::function<float(size_t)>& height) const;

    // Places of objects.

    engine::Vector2 OnCharacters(Characters characters, const DialogTextTagData& tag) const;
    static engine::Vector2 AboveCharacters(Characters characters, const DialogTextTagData& tag);
    static engine::Vector2 AsBlock(Characters characters, const DialogTextTagData& tag);

    /// A copy of the template below the handler; absent when there is none to be had.
    engine::Ref<engine::GameObject> MakeObject(const engine::Vector2& place, UsePool usePool);
    engine::Vector2 BaseSize() const;

    std::int32_t space = 0; // blanks before each closing tag, for the object to stand on
    engine::AssetRef<engine::GameObject> baseObject;
};

/// `T` is the main component of its objects.
template <class T>
class DialogTextWithType : public DialogTextWith {
public:
    void RemoveAll() override {
        for (const auto& [index, item] : std::exchange(items, {}))
            SundriesFunc::Destroy(item);
    }
    void Set(engine::Label& text, const DialogTextTags& tags) override {
        const std::vector<engine::TextUnit> characters = text.Placed().Units();
        for (const DialogTextTagData& tag : tags)
            if (!tag.isEnd && Claims(tag) && !tag.mainParameter().value_or("").empty()) SetItem(characters, tag);
    }
    bool Show(int index) override {
        const auto [first, last] = items.equal_range(index);
        for (auto entry = first; entry != last; ++entry)
            entry->second->Owner().SetActive(true);
        return first != last;
    }
    void ShowAll() override {
        for (const auto& [index, item] : items)
            item->Owner().SetActive(true);
    }

protected:
    virtual void SetItem(Characters characters, const DialogTextTagData& tagData) = 0;

    /// Makes the tag's object and keeps it hidden until its last character is written. Absent when that fails.
    engine::Ref<T> AddItem(const DialogTextTagData& tag, const engine::Vector2& place, UsePool usePool = UsePool::No) {
        const engine::Ref<engine::GameObject> object = MakeObject(place, usePool);
        const engine::Ref<T> item = object ? object->template GetComponent<T>() : nullptr;
        if (!item) {
            SundriesFunc::Destroy(object);
            return nullptr;
        }
        object->SetActive(false);
        items.emplace(tag.start + tag.charLength, item);
        return item;
    }

    std::multimap<int, engine::Ref<T>> items; // by the index at which they show
};

/// Writes tags for the handlers on its object and below.
class DialogTextHelper : public ComponentEx {
    ENGINE_CLASS(DialogTextHelper, ComponentEx)

public:
    /// The name of the tag that handlers of that kind take.
    template <std::derived_from<DialogTextWith> T>
    std::optional<std::string> FindTag() {
        return FindTag(T::Class());
    }
    /// A tag with that value; the bare value without such a handler.
    template <std::derived_from<DialogTextWith> T>
    std::string GenerateTaggedString(const std::string& str) {
        const std::optional<std::string> name = FindTag<T>();
        return name ? '<' + *name + '=' + str + "></" + *name + '>' : str;
    }

private:
    std::optional<std::string> FindTag(const engine::ClassTable& kind);

    std::optional<std::vector<engine::Ref<DialogTextWith>>> dialogTextList;
};

} // namespace game
