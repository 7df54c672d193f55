/*
 * Turns tags into objects at their letters: readings, links, pictures, character cells and movies.
 * Objects within a line are placed by SetItem over the letters as they stand. Blocks first ask for
 * room through InsertBlocks in ConvertString, when only the tags are known, and SetItem fills that
 * room after the layout. Downloads and movies go on after SetItem returns, so their handlers keep
 * track of them and end them in RemoveAll.
 */
#include "camera/dialogs/DialogTextHandlers.h"

#include "assets/loader/AssetLoads.h"
#include "camera/dialogs/DialogTextVideoItemComponent.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"
#include "engine/base/TextCase.h"
#include "engine/platform/Http.h"
#include "engine/video/VideoPlayer.h"
#include "records/medals/MedalData.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"

namespace game {

CLASS_TABLE(DialogTextFurigana, NEEDED_FIELD(text))
CLASS_TABLE(DialogTextFuriganas, FIELD(forceLineSpacing), FIELD(color))
CLASS_TABLE(DialogTextHyperLink)
CLASS_TABLE(DialogTextIcons)
CLASS_TABLE(DialogTextImages)
CLASS_TABLE(DialogTextItems)
CLASS_TABLE(DialogTextRawImage, NEEDED_FIELD(messageText))
CLASS_TABLE(DialogTextRawImageWithURL, NEEDED_FIELD(messageText))
CLASS_TABLE(DialogTextVideo)

namespace {

// Notices from the server pass through here, so what a tag may ask for is limited.
constexpr int LargestBlockSide = 2048;
// 8 << 20 is 8,388,608 bytes, or 8 MiB.
constexpr std::int64_t LargestPictureBytes = 8 << 20;

bool IsWebAddress(std::string_view url) {
    // Compared in lower case, so a scheme written in capitals counts too.
    const std::string lower = engine::ToLower(url);
    return lower.starts_with("http://") || lower.starts_with("https://");
}

template <class T>
engine::Ref<T> LoadPictureOf(const DialogTextTagData& tag) {
    const std::string path = tag.mainParameter().value_or("");
    // A path that ends in .jpg already has its extension; any other is given .png.
    return SundriesFunc::LoadAsset<T>(SundriesFunc::GetAssetPath(path, path.ends_with(".jpg") ? "" : ".png"));
}

} // namespace

// Within a line

void DialogTextFuriganas::SetConfiguration(engine::Label& text, const DialogTextTags& tags) {
    // A message without a reading keeps the label's own line spacing.
    if (std::ranges::none_of(tags, [this](const DialogTextTagData& tag) { return Claims(tag); })) return;
    text.SetLineSpacing(forceLineSpacing);
    color = text.GetColor();
}

void DialogTextFuriganas::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const engine::Ref<DialogTextFurigana> reading = AddItem(tagData, AboveCharacters(characters, tagData));
    if (!reading) return;
    reading->text->SetText(*tagData.mainParameter());
    if (color != engine::Color{0.0f, 0.0f, 0.0f, 0.0f}) reading->text->SetColor(color);
}

void DialogTextHyperLink::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const std::string& url = *tagData.mainParameter();
    if (!IsWebAddress(url)) return;
    // The button keeps its own copy of the address, since the tag may be gone when it is clicked.
    // Any other kind of address gets no button and its letters stay plain text.
    if (const engine::Ref<engine::Button> button = AddItem(tagData, OnCharacters(characters, tagData)))
        button->Clicked().Add({this, [url] { Plugins::zanthorS().ShowCommonWebView(url); }});
}

void DialogTextIcons::SetItem(Characters characters, const DialogTextTagData& tagData) {
    if (const engine::Ref<engine::Image> image = AddItem(tagData, OnCharacters(characters, tagData)))
        image->SetSprite(LoadPictureOf<engine::Sprite>(tagData));
}

void DialogTextImages::SetItem(Characters characters, const DialogTextTagData& tagData) {
    if (const engine::Ref<engine::Image> image = AddItem(tagData, OnCharacters(characters, tagData), UsePool::Yes))
        image->SetSprite(LoadPictureOf<engine::Sprite>(tagData));
}

void DialogTextItems::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const std::optional<std::int32_t> characterID = engine::ParseInt32(*tagData.mainParameter());
    const auto character = std::make_shared<CharacterData>();
    // All checks come before AddItem, so a number that does not parse or an unknown character
    // leaves no empty cell. The order matters: characterID is read only after it is known to have
    // a value.
    if (tagData.tagName != "char" || !characterID || !character->SetCharacterID(*characterID)) return;
    if (const engine::Ref<MyItemSimple> cell = AddItem(tagData, OnCharacters(characters, tagData)))
        cell->SetData(character);
}

// A texture

engine::Vector2 DialogTextRawImage::SizeOf(const engine::Ref<engine::Texture>& texture) const {
    if (!texture) return BaseSize();
    const float width = BaseSize().x;
    // Fits the width and keeps the proportions: with a base width of 600, a texture of 1200 by 400
    // becomes 400 * 600 / 1200 = 200 high.
    return {width, static_cast<float>(texture->Height()) * width / static_cast<float>(texture->Width())};
}

void DialogTextRawImage::ConvertString(std::u16string& input, DialogTextTags& tags) {
    engine::Ref<engine::Texture> texture; // the first one gives the height of all
    InsertBlocks(input, tags, *messageText, [&](size_t index) {
        // Tried again at the next tag if the load gave nothing; until one succeeds, SizeOf answers
        // with the base size.
        if (!texture) texture = LoadPictureOf<engine::Texture>(tags[index]);
        return std::trunc(SizeOf(texture).y);
    });
}

void DialogTextRawImage::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const engine::Ref<engine::RawImage> image = AddItem(tagData, AsBlock(characters, tagData), UsePool::Yes);
    if (!image) return;
    image->SetTexture(LoadPictureOf<engine::Texture>(tagData));
    // Must follow SetTexture, as the size is taken from the texture that the image now has.
    image->Place().SetSizeDelta(SizeOf(image->GetTexture()));
}

// A picture from the web

void DialogTextRawImageWithURL::ConvertString(std::u16string& input, DialogTextTags& tags) {
    // The picture's own size is unknown until it has been downloaded, so each block gets the base
    // height.
    InsertBlocks(input, tags, *messageText, [height = BaseSize().y](size_t) { return height; });
}

void DialogTextRawImageWithURL::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const engine::Ref<engine::RawImage> image = AddItem(tagData, AsBlock(characters, tagData), UsePool::Yes);
    if (!image) return;
    // An image from the pool may still have another message's picture.
    image->SetTexture(baseObject->GetComponent<engine::RawImage>()->GetTexture());
    if (IsWebAddress(*tagData.mainParameter()))
        m_downloads.push_back(StartRoutine(Download(*tagData.mainParameter(), image)));
}

// Takes both arguments by value, because the routine goes on over many frames after SetItem has
// returned.
engine::Routine DialogTextRawImageWithURL::Download(std::string url, engine::Ref<engine::RawImage> image) {
    const auto request = engine::HttpRequest::Create(engine::HttpMethod::Get, std::move(url));
    request->SetProgressHandler([](engine::HttpRequest& coming) {
        // Checked while the data comes in, so a picture that is too large is broken off on the way
        // and not after it has arrived whole.
        if (coming.ReceivedBytes() > LargestPictureBytes) coming.Abort();
    });
    request->Send();
    while (!request->IsDone())
        co_await engine::NextFrame();
    // The image may have been destroyed during the wait, so it is tested again. After a failure it
    // keeps the picture of baseObject that SetItem gave it.
    if (!request->IsSuccess() || !image) co_return;
    if (const auto picture = engine::Picture::FromBytes(request->Response()->body, LargestBlockSide))
        image->SetTexture(engine::Texture::Make(*picture));
}

void DialogTextRawImageWithURL::RemoveAll() {
    // Downloads stop before the base class removes the images; otherwise a late one could put its
    // picture into an image that the pool has handed to another message.
    for (engine::RoutineHandle& download : std::exchange(m_downloads, {}))
        download.Stop();
    DialogTextWithType::RemoveAll();
}

// A movie

int DialogTextVideo::SideOf(const DialogTextTagData& tag, std::string_view key, float byDefault) {
    // A side becomes a render texture's size, so it must be at least 1: 0 gives 1, and 5000 gives
    // 2048.
    return std::clamp(GetValueFromParameter(tag.parameters, key, engine::ToInt32(byDefault)), 1, LargestBlockSide);
}

void DialogTextVideo::ConvertString(std::u16string& input, DialogTextTags& tags) {
    InsertBlocks(input, tags, *messageText, [&](size_t index) {
        return index == 0 ? BaseSize().y : static_cast<float>(SideOf(tags[index - 1], HEIGHT_TAG, BaseSize().y));
    });
}

void DialogTextVideo::SetItem(Characters characters, const DialogTextTagData& tagData) {
    const engine::Ref<engine::GameObject> object = MakeObject(AsBlock(characters, tagData), UsePool::Yes);
    const auto item = object ? object->GetComponent<DialogTextVideoItemComponent>() : nullptr;
    // Without the component there is no player to feed, so the object is destroyed and the tag
    // shows nothing.
    if (!item) return SundriesFunc::Destroy(object);
    const std::string path = VideoPlayerComponent::GetMoviePath(*tagData.mainParameter());
    item->videoPlayer->SetUrl(VideoPlayerComponent::GetMoviePathAsUrl(path));
    item->videoPlayer->Prepare();

    const int width = SideOf(tagData, WIDTH_TAG, BaseSize().x);
    const int height = SideOf(tagData, HEIGHT_TAG, BaseSize().y);
    engine::CanvasRect::Of(*object).SetSizeDelta({static_cast<float>(width), static_cast<float>(height)});
    // Each movie gets a texture of its own, as large as its object; the player draws into it and
    // rawImage shows it. RemoveAll has to destroy it.
    const auto target = engine::RenderTexture::Make(width, height, {.depth = engine::DepthBits::None});
    item->videoPlayer->SetTargetTexture(target);
    item->rawImage->SetTexture(target);
    item->rawImage->Owner().SetActive(false);
    // The key is the first place behind the tag's letters: a start of 4 with 3 letters gives 7.
    items.emplace(tagData.start + tagData.charLength, item->rawImage);
}

void DialogTextVideo::RemoveAll() {
    // Emptying items first means that a second call finds nothing to release. The list holds just
    // the images, so the component is looked up through the parents.
    for (const auto& [index, image] : std::exchange(items, {})) {
        const auto item = SundriesFunc::FindInParents<DialogTextVideoItemComponent>(&image->Owner());
        item->videoPlayer->Stop();
        // Comes after Stop, so that the player no longer draws into it, and before the item is
        // destroyed, since the texture is reached through its player.
        engine::Destroy(item->videoPlayer->TargetTexture());
        SundriesFunc::Destroy(item);
    }
    DialogTextRawImage::RemoveAll();
}

} // namespace game
