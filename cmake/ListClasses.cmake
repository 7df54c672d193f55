# Writes engine::Classes::RegisterListed() for the classes that some libraries have a table for.
#     cmake -DNM=nm "-DLIBRARIES=a.a;b.a" -DOUTPUT=classes.cpp -P ListClasses.cmake
# The tables are named by their symbols, so the list needs no header of theirs, compiles at once, and holds the classes
# that a macro made too. A class in an unnamed namespace isn't listed.
execute_process(COMMAND ${NM} --defined-only --extern-only --format=posix ${LIBRARIES}
    COMMAND grep -oE "^_ZN\\w+5ClassEv T"
    OUTPUT_VARIABLE found RESULTS_VARIABLE results)
if(NOT results STREQUAL "0;0")
    message(FATAL_ERROR "The class tables of ${LIBRARIES} can't be listed")
endif()
string(REGEX MATCHALL "_ZN[A-Za-z0-9_]+" symbols "${found}")
list(SORT symbols)
list(TRANSFORM symbols REPLACE ".+" "const engine::ClassTable& \\0()" OUTPUT_VARIABLE declarations)
list(TRANSFORM symbols REPLACE ".+" "&\\0()" OUTPUT_VARIABLE tables)
list(JOIN declarations ";\n" declarations)
list(JOIN tables ",\n        " tables)

# An unchanged list leaves the file alone.
file(CONFIGURE OUTPUT ${OUTPUT} @ONLY CONTENT [[
// Written by cmake/ListClasses.cmake.
#include "engine/classes/ClassTable.h"

#pragma clang diagnostic ignored "-Wreturn-type-c-linkage"
extern "C" {
@declarations@;
}

void engine::Classes::RegisterListed() {
    static const ClassTable* const tables[] = {
        @tables@};
    Register(tables);
}
]])
