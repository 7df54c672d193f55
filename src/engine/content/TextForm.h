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
/// **Words.** Blanks, line ends and commas separate, and all mean the same. `//` starts a comment. A name stands bare if
/// it has only letters, digits and `_ . - + #`, else in quotes. Quotes know `\n \t \r \" \\ \u1234` and end in their line.
///
/// **Files.** A ".prefab" has one object, a ".scene" any number, an ".asset" one block of its class: `ButtonTable { ... }`.
/// The root of a template goes by its file's name, whatever is written.
///
/// **Objects** are `object NAME { ... }`, or `copy "PATH" NAME { ... }` with all that another template has; the name may
/// be left out there. In their braces stand, in any order:
///
///     layer UI            active false        hideFlags 1          // a layer by name or number
///     position (x, y, z)  scale (x, y, z)     rotation (x, y, z)   // degrees, or a quaternion's four numbers
///     CLASS { ... }           a component. In a copy the first block of a class changes its first component, the second
///                             its second; blocks beyond those that are there add components
///     object ... copy ...     children, in this order, behind those of a copied template
///     change PATH { ... }     an inner object of a copy: what may stand in an object may stand here
///
/// **Fields** are `NAME = VALUE`. Fields that aren't written keep their value; a list or map that is written is replaced.
/// Every component has the field m_enabled.
///
///     number, bool        12  -0.5  9007199254740993  true
///     text                "Hello", or none where a text may be absent
///     enumeration         its member's name, or a number
///     row of numbers      (0, 1, 0); a rotation also as three degrees; a colour also as #rrggbb or #rrggbbaa
///     curve               [(time, value), (time, value, inTangent, outTangent)], or { keys = [...] before = Loop after = Loop }
///     record              { m_count = 3 }, or none for a shared one
///     list, map           [1, 2, 3]  { gold = 1 "two words" = 2 }
///     asset               "UI/Icons/Coin": a short path, or a full one with extension; its class is told by the field
///     object, component   @Title  @Title:Label  @Title:Label[1] for the second Label. Without a class the field tells it
///     bound event         [@Menu:Tabs.Select(2), @/:OptionView.OnClose]: a method, with a fixed argument or the event's own
///
/// **Paths** lead from name to name: `@Body/Row[2]/Label` with the third Row of Body; `[2]` alone is the third child,
/// whatever its name. They start at the first object of the file that leads on, depth first; with a leading `/` at the
/// root above the one that refers: `@/` is that root, `@/Body` its child. A quoted path may hold blanks: `@"Close Button"`.
///
/// A class, field, member, method or object that doesn't exist is an error. A file with one loads nothing and logs one
/// line: "UI/OptionView.prefab:12:9: Image has no field m_colour; m_color comes near".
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
std::string WriteScene(std::span<const Ref<GameObject>> roots);
std::string Write(const DataAsset& asset);
/// One record as a block without a class name.
std::string WriteRecord(const ClassTable& recordClass, const void* record);

} // namespace engine::TextForm
