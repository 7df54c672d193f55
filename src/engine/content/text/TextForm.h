/// The text form of scenes (".scene"), object templates (".prefab") and saved data assets (".asset"), for people and
/// tools alike.
///
///     // UI/OptionView.prefab
///     object OptionView {
///         layer UI
///         OptionView {
///             m_title = @Title:LocalizeMeshText
///             m_colors = [(1, 0.5, 0, 1), #ff9412ff]
///             m_icon = "UI/Icons/Coin"
///         }
///         object Title { ... }
///         copy "UI/Frame" Frame {
///             Image { m_color = (1, 1, 1, 0.5) }
///             change "Body/Label" { Label { m_text = "Hello" } }
///             object Extra { ... }
///         }
///     }
///
/// **Words.** Blanks, line ends and commas separate, and all mean the same. `//` starts a comment. A name stands bare
/// if it has only letters, digits and the signs _ . - + #, else in quotes. Quotes know \n \t \r \" \\ \u1234 and end
/// in their line.
///
/// **Files.** A ".prefab" has one object, which goes by its file's name whatever is written. A ".scene" has any number.
/// An ".asset" has one block of its class, as `ButtonTable { ... }`.
///
/// **Objects** are `object NAME { ... }`, or `copy "PATH" NAME { ... }` with all that another template has; there the
/// name may be left out. In their braces stand, in any order:
///
///     layer UI                by name or number
///     active false
///     hideFlags 1
///     position (x, y, z)      relative to the parent, like the next two
///     rotation (x, y, z)      degrees, or a quaternion's four numbers
///     scale (x, y, z)
///     CLASS { ... }           a component
///     object ... copy ...     children, in this order
///     change "PATH" { ... }   an inner object of a copy: what may stand in an object may stand here
///
/// In a copy the first block of a class changes the first component of that class, the second the second. Blocks beyond
/// those that are there add components. New children stand behind those of the copied template.
///
/// **Fields** are `NAME = VALUE`. Those that aren't written keep their value; a list or map that is written is
/// replaced. Every component has the field m_enabled.
///
///     12  -0.5  true          numbers and bools
///     "Hello"                 text, or `none` where it may be absent
///     Large                   a member of an enumeration, or its number
///     (0, 1, 0)               a row of numbers; a rotation may also be three degrees
///     #ff9412                 a colour, as digits or as a row; both with or without alpha
///     [(0, 1), (2, 5, 0, 1)]  a curve's keys: time and value, or these with both tangents; for other ends than Hold
///                             { keys = [...] before = Loop after = Loop }
///     { m_count = 3 }         a record; `none` for an absent shared one
///     [1, 2, 3]               a list
///     { gold = 1, "a b" = 2 } a map
///     "UI/Icons/Coin"         an asset, by short path or by full path with extension; the field tells its class
///     @Title                  an object, or the component on it that the field asks for
///     @Title:Label[1]         the second Label on it
///     [@Menu:Tabs.Select(2)]  an event's listeners: methods, with a fixed argument or the event's own
///
/// **Paths** lead from name to name: "Body/Row[2]/Label" with the third Row of Body, "[2]" for the third child whatever
/// its name. They start at the first object of the file from which they lead on, depth first. With a leading "/" they
/// start at the root above the object that refers: `@/` is that root, `@/Body` its child.
///
/// A class, field, member, method or object that doesn't exist is an error, and so is a NEEDED_FIELD that stays
/// unbound. A file with errors loads nothing, and logs a line for each: "UI/OptionView.prefab:12:9: Image has no field
/// m_colour; m_color comes near".
#pragma once

#include "engine/content/AssetLoaders.h"
#include "engine/objects/GameObject.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine::TextForm {

// Reading. What is damaged gives none, after its log line.

Ref<GameObject> ReadTemplate(const AssetSource& source);
/// The templates of its root objects; they belong to the caller.
std::optional<std::vector<Ref<GameObject>>> ReadScene(const AssetSource& source);
Ref<DataAsset> ReadDataAsset(const AssetSource& source);
/// What can be done to such files before they are read.
AssetLoaders::Preparation Preparation();

// Writing: the same text from living objects. Fields that hold what a new instance holds are left out; copied templates
// are written out whole.

std::string Write(const GameObject& root);
std::string Write(const DataAsset& asset);

} // namespace engine::TextForm
