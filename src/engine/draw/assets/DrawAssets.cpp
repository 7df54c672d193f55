/*
 * Turns picture, atlas, sprite, shader, material and mesh files into objects, and registers a
 * loader for each pair of file extension and class. Pictures, atlases and materials also have a
 * preparation, which yields an unpacked picture or the paths of textures to fetch and hands it on
 * as an untyped pointer. Atlas, sprite, material and mesh files are read line by line inside
 * Guarded(), so one bad line costs the whole file and leaves a log line. RegisterDrawAssets() ties
 * all of this together.
 */
#include "engine/base/LineWords.h"
#include "engine/base/Log.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"
#include "engine/content/AssetLoaders.h"
#include "engine/draw/assets/SpriteAtlas.h"
#include "engine/draw/device/Display.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/Light.h"
#include "engine/draw/scene/MeshRenderer.h"

namespace engine {

namespace {

/// An asset that a file names; a missing one is logged.
template <class T>
Ref<T> Find(const AssetSource& source, const std::string& path) {
    // A source without a find function counts as not finding it. Where reportsAbsent is off, the
    // caller gets null without a log line.
    const Ref<Object> found = source.find ? source.find(path, T::Class()) : nullptr;
    if (!found && source.reportsAbsent)
        Log::Error("\"" + source.path + "\" refers to \"" + path + "\", which isn't there");
    return found ? found->As<T>() : nullptr;
}

/// Runs a reader of small text files; what it raises becomes a log line with the file's name.
template <class Read>
Ref<Object> Guarded(const AssetSource& source, Read&& read) {
    // Catches Error alone; anything else passes through to the caller.
    try {
        return read();
    } catch (const Error& error) {
        Log::Error("\"" + source.path + "\" can't be read: " + error.what());
        return nullptr;
    }
}

/// The textures that an atlas or a material names, so that they are unpacked beside the main thread too.
std::shared_ptr<const void> PrepareTextureNames(std::string_view bytes) {
    auto names = std::make_shared<std::vector<AssetPath>>();
    try {
        ForEachLine(bytes, [&](LineWords& words) {
            const std::string setting = words.Word("a setting");
            if ((setting != "texture" && !setting.starts_with('_')) || words.IsEmpty()) return true;
            const std::string value = words.Word("a value");
            // A number means that the property isn't a texture: \"_Color 1 0 0 1\" is passed over,
            // while \"_MainTex wall.png\" adds wall.png. The shader, which knows the kinds, isn't
            // consulted here.
            if (!ParseFloat(value)) names->push_back({value, &Texture::Class()});
            return true;
        });
    } catch (const Error&) {
        return nullptr; // the loader says what is wrong
    }
    return names;
}

std::vector<AssetPath> PreparedTextureNames(const void* prepared) {
    // The cast holds only for what PrepareTextureNames() made, so the two must be registered
    // together.
    return *static_cast<const std::vector<AssetPath>*>(prepared);
}

// Pictures

/// Without a device hardly a pixel is ever looked at, so a PNG stays packed.
struct ReadPicture {
    // One of three results: a picture, a packed PNG with its size, or neither and the reason.
    std::optional<Picture> picture;
    std::optional<Picture::Size> packedSize;
    std::string packed;
    std::string reason;
};

std::shared_ptr<const void> PreparePicture(std::string_view bytes) {
    auto read = std::make_shared<ReadPicture>();
    const std::optional<Picture::Size> size = Picture::SizeOfPng(bytes);
    const auto fits = [](int side) { return side > 0 && side <= Texture::SizeLimit(); };
    // A PNG stays packed only if its header gives a usable size; one that is too large or has no
    // readable size goes on to FromBytes(), which can supply the reason for the log.
    if (!GraphicsDevice::Exists() && size && fits(size->width) && fits(size->height)) {
        read->packedSize = size;
        // A copy, since the result may outlive the bytes it was made from.
        read->packed = bytes;
        return read;
    }
    read->picture = Picture::FromBytes(bytes, Texture::SizeLimit(), &read->reason);
    return read;
}

Ref<Object> LoadTexture(const AssetSource& source) {
    // Without a prepared result the same function runs here, so both ways lead to the same texture
    // or log line. The cast below relies on it: whatever is prepared for a picture must be a
    // ReadPicture.
    const std::shared_ptr<const void> prepared = source.prepared ? source.prepared : PreparePicture(source.bytes);
    const auto& read = *static_cast<const ReadPicture*>(prepared.get());
    if (read.packedSize) return Texture::Packed(read.packed, *read.packedSize, source.path);
    if (read.picture) return Texture::Make(*read.picture);
    Log::Error("The picture \"" + source.path + "\" can't be used: " + read.reason);
    return nullptr;
}

/// The whole picture as one sprite, on the texture that others get from the same file.
Ref<Object> LoadPictureSprite(const AssetSource& source) {
    // Asks for the same path again, this time as a Texture, so the picture isn't unpacked a second
    // time for the sprite.
    const Ref<Texture> texture = Find<Texture>(source, source.path);
    return texture ? Sprite::Make(texture) : nullptr;
}

// Sprites

void ReadSpriteOption(LineWords& words, SpriteOptions& options) {
    if (words.Take("border")) {
        options.border.x = words.Number("the left border");
        options.border.y = words.Number("the lower border");
        options.border.z = words.Number("the right border");
        options.border.w = words.Number("the upper border");
    } else if (words.Take("pivot")) {
        options.pivot.x = words.Number("the pivot's x");
        options.pivot.y = words.Number("the pivot's y");
    } else if (words.Take("pixelsPerUnit")) {
        options.pixelsPerUnit = words.Number("the pixels per unit");
        if (options.pixelsPerUnit <= 0.0f) words.Fail("the pixels per unit must be above 0");
    } else
        words.End();
}

// Reads what follows \"sprite\", such as \"coin 0 32 16 16 pivot 0.5 0\": name, x, y, width,
// height, then options in any order. A piece outside the texture raises an Error in
// Sprite::Make(), which ends the whole atlas.
Ref<Sprite> ReadSprite(LineWords& words, const Ref<Texture>& texture) {
    const std::string name = words.Word("the sprite's name");
    Rect pixels;
    pixels.x = words.Number("x");
    pixels.y = words.Number("y");
    pixels.width = words.Number("the width");
    pixels.height = words.Number("the height");
    SpriteOptions options;
    while (!words.IsEmpty())
        ReadSpriteOption(words, options);
    const Ref<Sprite> sprite = Sprite::Make(texture, pixels, options);
    // Make() named it after the texture. Its own name must be set before SpriteAtlas::Make()
    // builds its index.
    sprite->SetName(name);
    return sprite;
}

Ref<Object> LoadAtlas(const AssetSource& source) {
    return Guarded(source, [&]() -> Ref<Object> {
        Ref<Texture> texture;
        std::vector<Ref<Sprite>> sprites;
        ForEachLine(source.bytes, [&](LineWords& words) {
            if (words.Take("texture")) {
                // Applies to the sprites below it, up to the next texture line.
                texture = Find<Texture>(source, words.Word("the texture"));
                if (!texture) words.Fail("without its texture it is of no use");
            } else if (words.Take("sprite")) {
                if (!texture) words.Fail("the texture must come first");
                sprites.push_back(ReadSprite(words, texture));
            }
            // Turns down leftover words, and with them a line that starts with neither of the two
            // settings.
            words.End();
            return true;
        });
        return SpriteAtlas::Make({}, sprites);
    });
}

Ref<Object> LoadSpriteBoundLate(const AssetSource& source) {
    return Guarded(source, [&]() -> Ref<Object> {
        std::string tag;
        ForEachLine(source.bytes, [&](LineWords& words) {
            if (words.Take("atlas")) tag = words.Word("the tag of the atlas");
            words.End();
            return true;
        });
        // Raised inside Guarded(), so it ends as a log line and no sprite.
        if (tag.empty()) throw Error("it names no atlas");
        return Sprite::MakeBoundLate(std::move(tag));
    });
}

// Materials

Vector2 ReadPair(LineWords& words) {
    const float x = words.Number("x");
    return {x, words.Number("y")};
}

void ReadProperty(const AssetSource& source, LineWords& words, Material& material) {
    const PropertyName name(words.Word("a property"));
    const Ref<Shader> shader = material.GetShader();
    const ShaderProperty* property = shader ? shader->FindProperty(name) : nullptr;
    // Fail() must not return, as property is used right below. A material without a shader would
    // end here too, but LoadMaterial() doesn't let one through.
    if (!property) words.Fail("the shader has no property \"" + name.Text() + "\"");
    if (property->kind != ShaderProperty::Kind::Texture) {
        Vector4 value;
        value.x = words.Number("a value");
        // A Float takes one number, the other kinds that aren't textures take four, as in \"_Color
        // 1 0.5 0 1\".
        if (property->kind != ShaderProperty::Kind::Float) {
            value.y = words.Number("the second value");
            value.z = words.Number("the third value");
            value.w = words.Number("the fourth value");
        }
        material.SetVector(name, value);
        return;
    }
    const Ref<Texture> texture = Find<Texture>(source, words.Word("a texture"));
    if (!texture) AssetLoaders::MarkShared(*Texture::Missing());
    material.SetTexture(name, texture ? texture : Texture::Missing());
    TextureTiling tiling;
    // Tiling and offset belong to the material's property, but repeat and mipmaps change the
    // texture itself, and so reach everything else that uses it.
    while (!words.IsEmpty()) {
        if (words.Take("tiling"))
            tiling.tiling = ReadPair(words);
        else if (words.Take("offset"))
            tiling.offset = ReadPair(words);
        else if (words.Take("repeat"))
            material.GetTexture(name)->SetWrap(TextureWrap::Repeat);
        else if (words.Take("mipmaps"))
            material.GetTexture(name)->SetMipmaps(Mipmaps::On);
        else
            words.End();
    }
    material.SetTiling(name, tiling);
}

Ref<Object> LoadMaterial(const AssetSource& source) {
    return Guarded(source, [&]() -> Ref<Object> {
        Ref<Material> material;
        ForEachLine(source.bytes, [&](LineWords& words) {
            // The order of these branches matters: the queue is read even if the shader is
            // missing, while the first property then ends the reading and the material is returned
            // as it stands.
            if (words.Take("shader"))
                material = Material::Make(words.Word("the shader's name"));
            else if (!material)
                words.Fail("the shader must come first");
            else if (words.Take("queue"))
                material->SetQueue(ToInt32(words.Number("the queue")));
            else if (material->GetShader())
                ReadProperty(source, words, *material);
            else
                return false; // the missing shader is logged and shows
            // A fifth number after a color fails here, since ReadProperty() takes no more than its
            // kind needs.
            words.End();
            return true;
        });
        return material;
    });
}

Ref<Object> LoadShader(const AssetSource& source) {
    return Shader::FromText(source.bytes, source.path);
}

/// A file that names one of the built-in shapes.
Ref<Object> LoadMesh(const AssetSource& source) {
    return Guarded(source, [&]() -> Ref<Object> {
        Ref<Mesh> mesh;
        ForEachLine(source.bytes, [&](LineWords& words) {
            const std::string name = words.Word("the shape's name");
            if (const Ref<Mesh> shape = Mesh::BuiltIn(name))
                mesh = shape->Copy();
            else
                words.Fail("there is no shape \"" + name + "\"");
            words.End();
            return true;
        });
        return mesh;
    });
}

} // namespace

void RegisterDrawAssets() {
    for (const char* extension : {".png", ".jpg", ".jpeg"}) {
        // Pictures name no other files, hence no references. The class asked for decides between
        // the two loaders below: the same .png can become a Texture or a Sprite.
        AssetLoaders::RegisterPreparation(extension, {.prepare = &PreparePicture, .references = {}});
        AssetLoaders::Register(extension, Texture::Class(), &LoadTexture);
        AssetLoaders::Register(extension, Sprite::Class(), &LoadPictureSprite);
    }
    for (const char* extension : {".atlas", ".mat"})
        AssetLoaders::RegisterPreparation(extension,
                                          {.prepare = &PrepareTextureNames, .references = &PreparedTextureNames});
    AssetLoaders::Register(".atlas", SpriteAtlas::Class(), &LoadAtlas);
    AssetLoaders::Register(".sprite", Sprite::Class(), &LoadSpriteBoundLate);
    // Lets a sprite be asked for by its name within an atlas. The cast fits because SpriteAtlas is
    // the class named beside it; an unknown name gives null.
    AssetLoaders::RegisterParts(Sprite::Class(),
                                {&SpriteAtlas::Class(), [](Object& atlas, std::string_view name) {
                                     return Ref<Object>(static_cast<SpriteAtlas&>(atlas).GetSprite(name));
                                 }});
    AssetLoaders::Register(".shader", Shader::Class(), &LoadShader);
    AssetLoaders::Register(".mat", Material::Class(), &LoadMaterial);
    AssetLoaders::Register(".mesh", Mesh::Class(), &LoadMesh);
}

} // namespace engine
