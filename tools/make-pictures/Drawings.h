/// What the sample's pictures show.
#pragma once

#include "Shapes.h"

struct NamedDrawing {
    const char* name;
    Drawing layers;
    int side = 96;  ///< In pixels.
    int border = 0; ///< That slicing keeps, on all sides.
};

/// Drawings that become one picture and its ".atlas" file. A feature adds a source to this folder that has one, and
/// names it into the folder of the atlas that it joins:
///
///     const Sheet ShopSheet("Resources", "UI/Kit/Shop", ShopDrawings);
struct Sheet {
    Sheet(const char* root, const char* name, std::vector<NamedDrawing> (*drawings)());

    const char* root; ///< "Resources" or "Assets/Resources"
    const char* name;
    std::vector<NamedDrawing> (*drawings)();
};

/// Currencies and the like, in their own colours.
std::vector<NamedDrawing> Valuables();
/// What screens are built from: surfaces that stretch, and signs to be coloured by whoever shows them.
std::vector<NamedDrawing> Surfaces();
std::vector<NamedDrawing> Signs();
/// A garden under a morning sky, higher than wide.
Drawing Garden();
/// The sign of an account's effect on attack; in grey for one that isn't earned yet.
Drawing AttackEffect(int light, int dark);
/// A card on its way to a fighter.
Drawing TagHelp();
/// One side of a present.
Drawing Wrapping(int light, int dark);

struct NamedPicture {
    const char* name;
    engine::Picture picture;
};

/// The particle sheet, and the textures of meshes and overlays.
std::vector<NamedPicture> EffectPictures();
std::vector<NamedPicture> BannerPictures();
/// The maps of worlds and chapters, and the views of stages.
std::vector<NamedPicture> MapPictures();
