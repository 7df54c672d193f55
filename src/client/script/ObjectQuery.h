/// Finds what a player sees, by the names of its objects and by its texts.
///
///     Close                     an active object of that name
///     ShopUI/Close              one anywhere below the other
///     Cell#3                    the third of that name
///     Cell=Embercub/Buy         the cell that shows that text
///
/// A text is compared as a whole, without its tags, blanks and line breaks. "*" stands for any part of it,
/// and "$KEY" for the text of that key in the client's language, as "$KEY(1,3)" with these values filled in.
#pragma once

#include "engine/math/Vector2.h"
#include "engine/objects/GameObject.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game::ObjectQuery {

/// In the order of the tree; the cells of a list in that of their records. What is inactive, switched off, faded out or
/// pooled isn't there.
std::vector<engine::Ref<engine::GameObject>> Find(std::string_view path);
std::vector<engine::Ref<engine::GameObject>> FindAll(const std::function<bool(const engine::GameObject&)>& matches);
/// What a slip in a path may have meant: "; Close comes near", or nothing.
std::string NearestTo(std::string_view path);
/// The object's path from its scene's root.
std::string PathOf(const engine::GameObject& object);

/// The texts of the labels on the object and below it.
std::vector<std::string> Texts(const engine::GameObject& object);
/// The pictures on the object and below it, as "UI/Kit/Mail".
std::vector<std::string> Pictures(const engine::GameObject& object);
bool Matches(std::string_view text, std::string_view pattern);
bool Shows(const engine::GameObject& object, std::string_view text);

struct Reach {
    std::optional<engine::Vector2> point; ///< Where on the screen a finger meets the object.
    std::string obstacle;                 ///< Why there is none.
};
/// A grey button can't be pressed, but a drag may begin there. The interface doesn't stand in the way of what is
/// dropped on a thing of the scene.
enum class Approach { Press, Touch, Drop };
Reach ReachFor(const engine::GameObject& object, Approach approach = Approach::Touch);

/// The views on the screen, as "LobbyUI, LobbyNavigationItem x 6".
std::string OpenViews();

} // namespace game::ObjectQuery
