/// Small services around open views: finding one by its class's name, placing one thing over another, keeping buttons
/// from being pressed, turning the screen.
///
/// What UI::Manager answers itself (an open view of a class, an entry of the view table) is asked there.
#pragma once

#include "core/util/SceneObjects.h"
#include "engine/math/Vector2.h"
#include "ui/framework/Tween.h"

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
/// All of them, where several may be open.
std::vector<engine::Ref<ViewController>> FindUIViews(std::string_view className);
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

} // namespace SundriesFunc

} // namespace game
