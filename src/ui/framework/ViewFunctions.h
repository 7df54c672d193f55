/// Small services around open views: finding one by its class's name, placing one thing over another, keeping buttons
/// from being pressed, turning the screen.
#pragma once

#include "core/scene/SceneObjects.h"
#include "engine/draw/device/Screen.h"
#include "engine/math/Vector2.h"
#include "ui/framework/Tween.h"
#include "ui/framework/making/ViewTable.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Button;
class TextHolder;
} // namespace engine

namespace game {

class ViewController;

/// Whether what is placed may stand beyond the safe part of the screen.
enum class StayInScreen { No, Yes };

/// Whether a button that can't be pressed turns grey.
enum class BlockedLook { Grey, Unchanged };

namespace SundriesFunc {

/// The open view of exactly the class of that name; absent when there is none.
engine::Ref<ViewController> FindUIView(std::string_view className);
/// The open one of the class of the object's view, on that view's own stack.
engine::Ref<ViewController> FindUIView(const GameObjectRef& objLoaded);
/// All of them, where several may be open. None when no such view is open, which sends callers on to the view pool; an
/// empty list when no class has the name, which ends their search.
std::optional<std::vector<engine::Ref<ViewController>>> FindUIViews(std::string_view className);
std::optional<std::vector<engine::Ref<ViewController>>> FindUIViews(const GameObjectRef& objLoaded);
/// The entry of the view tables for the asset path of a view's template; null when there is none.
const ViewTable::Item* GetViewTable(std::string_view templatePath);
/// Closes the view that the object is a part of; false when it is in none.
bool CloseParentViewController(const GameObjectRef& gameObject, Tween tween = Tween::Yes);

/// The anchored position, in whole units, at which an object stands over a point of another: (0, 0) is the other's
/// lower left corner, (1, 1) its upper right one. None when either is absent.
std::optional<engine::Vector2> GetTargetPosition(const GameObjectRef& object, const GameObjectRef& target,
                                                 const engine::Vector2& extraTargetPivot = {0.5f, 0.5f},
                                                 StayInScreen inScreen = StayInScreen::No);
/// Moves it there.
bool SetTargetPosition(const GameObjectRef& object, const GameObjectRef& target,
                       const engine::Vector2& extraTargetPivot = {0.5f, 0.5f},
                       StayInScreen inScreen = StayInScreen::No);

void SetButtonInteractable(const engine::Ref<engine::Button>& button, bool interactable,
                           BlockedLook look = BlockedLook::Grey);

/// As many line breaks as leave room for something of that height.
std::string ConvertHeightToBlankString(engine::TextHolder& label, float height);

void ChangeScreenOrientation(bool isLandscape);
/// Waits until the screen has left that orientation, then applies the player's resolution again.
engine::Routine CheckChangeResolutionEvent(engine::ScreenOrientation current);

/// The game's speed as a frame rate: 60 is normal.
void ChangeFps(float fps);
float GetFps();

/// "RRGGBB".
std::string ColorToHex(engine::Color32 color);
/// 0xRRGGBB.
engine::Color HexToColor(std::uint32_t hex);
/// "RRGGBB" or "RRGGBBAA", with or without "#" or "0x". Raises an Error for anything else.
engine::Color HexToColor(std::string_view hex);

} // namespace SundriesFunc

} // namespace game
