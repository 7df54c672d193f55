/// Many sprites on one texture, or on a few, found by name. It stays loaded while one of its sprites is in use.
///
/// Templates refer to one as to a file in a folder: "UI/Icons/Coin" is the sprite Coin of "UI/Icons.atlas".
///
/// A ".atlas" file names its picture, then one sprite a line; what isn't given has the values of `SpriteOptions`:
///
///     texture "UI/Icons.png"
///     sprite Coin 0 0 64 64                                   // x y width height, from the lower left corner
///     sprite "Frame Gold" 64 0 48 48 border 12 12 12 12 pivot 0.5 0 pixelsPerUnit 100
#pragma once

#include "engine/draw/assets/Sprite.h"

namespace engine {

class SpriteAtlas : public Asset {
    ENGINE_CLASS(SpriteAtlas, Asset)

public:
    static Ref<SpriteAtlas> Make(std::string name, const std::vector<Ref<Sprite>>& sprites);

    /// None for a name that it doesn't have. The same name gives the same sprite.
    Ref<Sprite> GetSprite(std::string_view name) const;
    /// In the file's order.
    std::vector<Ref<Sprite>> Sprites() const;

    /// How sprites that are bound late get their atlas. The handler answers at once, later or never.
    using Answer = std::function<void(const Ref<SpriteAtlas>& atlas)>;
    using RequestHandler = std::function<void(const std::string& tag, Answer answer)>;
    static void SetRequestHandler(RequestHandler handler);
    static void Request(const std::string& tag, Answer answer);

protected:
    SpriteAtlas() = default;
    ~SpriteAtlas() override = default;

private:
    std::vector<AssetRef<Sprite>> m_sprites;
    std::unordered_map<std::string, size_t> m_places;
};

} // namespace engine
