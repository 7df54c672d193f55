/// What stands in the garden and isn't baked into it. For a set S with a piece P:
///
///     Stage/Furniture/S_Model.glb     the meshes of all its pieces
///     Stage/Furniture/SP.prefab       what THLobbyDecoTable names, and the fixtures that the garden's own file copies
///
/// A piece stands on the origin and shows its front towards -z. Where it goes is said by Trigger/Lobby/Garden.xml.
#pragma once

#include "Order.h"
#include "Props.h"
#include "Studio.h"

struct FurnitureSet {
    std::string name;
    /// `radius` is that of the piece's shadow, 0 for none; a lamp has a halo at night.
    std::vector<Prop> pieces;
};

/// One piece for each kind of slot.
FurnitureSet CottageSet();
FurnitureSet StarlightSet();
FurnitureSet Trophies();
/// The things that lead to screens.
FurnitureSet Fixtures();

void WriteFurniture(const Order& order);
/// "UI/Furniture/SP.png", for all that the player can choose.
void TakeFurnitureIcons(const Order& order, Studio& studio);
/// The pictures of the lobby's buttons and markers.
void WriteLobbyIcons(const Order& order);
