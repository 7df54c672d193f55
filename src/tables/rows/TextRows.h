/// Texts and lists of words.
#pragma once

#include "tables/TableRow.h"

namespace game {

/// A text that ships with the client. A language's settings name the column that they read.
struct THStringTable : TableHeaderString {
    ENGINE_DERIVED_RECORD(THStringTable, TableHeaderString)
    std::string_view Korean;
    std::string_view English;
    std::string_view Japan;
    std::string_view China;
};

/// A text of the language that the table is for.
struct THStringTable_New : TableHeaderString {
    ENGINE_DERIVED_RECORD(THStringTable_New, TableHeaderString)
    std::string_view text;
};

/// A text for push notices.
struct THPushString : TableHeaderString {
    ENGINE_DERIVED_RECORD(THPushString, TableHeaderString)
    std::string_view ko;
    std::string_view en;
    std::string_view ja;
    std::string_view cn;
};

/// A word that names mustn't hold.
struct THBanWords : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THBanWords, TableHeaderInt)
    std::string_view Text; ///< "text" in files
};

/// A character that names may hold.
struct THKanjiWords : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THKanjiWords, TableHeaderInt)
    std::string_view utf16; ///< the character's code, written out
    std::string_view text;
};

} // namespace game
