/// What exists in the content under which name, and what is wrong with a name that its files use, with the one that
/// comes near.
#pragma once

#include "engine/content/ContentFiles.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace game {

using Names = std::set<std::string, std::less<>>;

/// The values in the columns of tables, by "table.column".
using TableValues = std::map<std::string, Names, std::less<>>;

/// Empty for a damaged file: packing tells what is wrong with it.
std::string TextOf(const engine::ContentFiles& files, size_t file);

/// A path in lower case, without its root and extension: files are named with them or without.
std::string FileNameIn(std::string_view path);

class ContentNames {
public:
    using Place = std::function<std::string()>;

    /// From the halves as they are joined. Logs a warning for a language that lacks texts.
    ContentNames(std::initializer_list<const engine::ContentFiles*> halves, const TableValues& values);

    // What is wrong with a value of a table's column, a script's parameter or a template's field. Empty if nothing is.

    /// Many numbers are the keys of rows in other tables. `likeColumn` is given for one that names such rows as that
    /// other column does.
    std::string SlipInNumber(std::string_view column, const std::string& number,
                             std::string_view likeColumn = {}) const;
    /// It may be a path, a movie, a scene, a link to screens or the key of a text.
    std::string SlipInText(std::string_view column, const std::string& text) const;
    /// Whether a field holds a scene, or a link to screens.
    static bool NamesPlace(std::string_view field);
    /// In the path of the view that a script means.
    std::string SlipInViewPath(const std::string& path) const;
    /// For who knows that it is the key of a text.
    std::string SlipInTextKey(const std::string& key) const;
    std::string SlipInMovie(const std::string& name) const;

    // Names of what lies in files, such as an action or an object. Once all files are read, it is known what there is.

    void AddPart(std::string_view kind, std::string_view name) { m_parts[kind].emplace(name); }
    /// Does nothing for a column that names no part.
    void NoteNamedPart(std::string_view column, const std::string& part, const Place& place);
    /// The objects of a path, one below the other.
    void NoteNamedObjects(std::string_view column, std::string_view path, const Place& place);
    void TellMissingParts() const;

private:
    struct NamedPart {
        std::string place;
        std::string_view kind;
        std::string column;
        std::string part;
    };

    void AddFiles(const engine::ContentFiles& half);
    void AddViews(const std::string& path, const std::string& text);
    void AddModel(std::string_view name, const std::string& bytes);
    void AddTexts(const engine::ContentFiles& half);
    std::string SlipInLink(std::string_view column, const std::string& link) const;
    std::string NearestIn(const Names& names, std::string_view written) const;

    const TableValues& m_values;
    Names m_files; // and the sprites of atlases
    Names m_texts;
    Names m_movies;
    Names m_scenes;
    Names m_views;
    Names m_viewPaths;
    Names m_clipsInLowerCase;
    std::map<std::string_view, Names> m_parts; // by kind
    std::vector<NamedPart> m_namedParts;
    mutable size_t m_searches = 0;
};

} // namespace game
