/// Pictures on a canvas.
#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/draw/assets/Sprite.h"

namespace engine {

enum class ImageType {
    Simple,
    Sliced, ///< Corners keep their size, edges and middle stretch, by the sprite's border.
    Tiled,  ///< Edges and middle repeat.
    Filled, ///< Only a part shows: gauges.
};
ENGINE_ENUM(ImageType)

enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };
ENGINE_ENUM(FillMethod)

/// Where filling begins. Lines use Left to Top; a quarter turns about a corner, a half about the middle of a side, a
/// full turn begins in the middle of a side.
enum class FillOrigin { Left, Right, Bottom, Top, LowerLeft, UpperLeft, UpperRight, LowerRight };
ENGINE_ENUM(FillOrigin)

class Image : public Graphic {
    ENGINE_CLASS(Image, Graphic)

public:
    /// None is a plain rectangle of the colour. Everything else stays as it is set.
    Ref<Sprite> GetSprite() const { return m_sprite; }
    void SetSprite(const Ref<Sprite>& sprite);
    ImageType Type() const { return m_type; }
    void SetType(ImageType type);

    /// Whether a sliced or tiled sprite shows its middle.
    void SetHasCenter(bool has);

    void SetFill(FillMethod method, FillOrigin origin, bool clockwise = true);
    /// 0 to 1.
    float FillAmount() const { return m_fillAmount; }
    void SetFillAmount(float amount);

    /// Takes the sprite's size in canvas units, keeping the anchors.
    void SetNativeSize();
    /// The sprite's size in canvas units; zero without one.
    Vector2 NativeSize() const;

    LayoutSize GetLayoutSize(Axis axis) const override;

protected:
    void OnEnable() override;
    void BuildMesh(GraphicMesh& mesh) override;
    bool HasOldShape() const override;

private:
    Rect DrawnRect() const;
    void AddSliced(GraphicMesh& mesh) const;
    void AddTiled(GraphicMesh& mesh) const;
    void AddFilled(GraphicMesh& mesh) const;

    AssetRef<Sprite> m_sprite;
    ImageType m_type = ImageType::Simple;
    bool m_preserveAspect = false;
    bool m_fillCenter = true;
    FillMethod m_fillMethod = FillMethod::Radial360;
    FillOrigin m_fillOrigin = FillOrigin::Bottom;
    bool m_fillClockwise = true;
    float m_fillAmount = 1.0f;

    Ref<Sprite> m_shownSprite;
    Ref<Texture> m_shownTexture; // a sprite that is bound late changes its own
    float m_shownFill = -1.0f;
};

/// A whole texture, or a window on it.
class RawImage : public Graphic {
    ENGINE_CLASS(RawImage, Graphic)

public:
    Ref<Texture> GetTexture() const { return m_texture; }
    void SetTexture(const Ref<Texture>& texture);
    /// The part that shows, 0 to 1; beyond that the texture's wrapping tells.
    void SetUvRect(const Rect& rect);

protected:
    void BuildMesh(GraphicMesh& mesh) override;
    bool HasOldShape() const override;

private:
    AssetRef<Texture> m_texture;
    Rect m_uvRect{0.0f, 0.0f, 1.0f, 1.0f};

    Ref<Texture> m_shownTexture;
    Rect m_shownUvRect;
};

} // namespace engine
