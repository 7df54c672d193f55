# A room is a folder of sources that builds as one library and has one test program beside it.

# The engine sees only itself: its include root holds a link to src/engine and nothing of the game.
set(ENGINE_INCLUDE_ROOT ${CMAKE_BINARY_DIR}/engine-only)
file(MAKE_DIRECTORY ${ENGINE_INCLUDE_ROOT})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/engine ${ENGINE_INCLUDE_ROOT}/engine SYMBOLIC)

# Log calls for developers alone are dropped from the build that players start.
set(GAME_DEFINITIONS $<$<CONFIG:Debug>:DEBUG>)

# Four precompiled headers, compiled once each: "basics" for the engine and the tools, "game_basics" for the game and what
# links it, "test_basics" and "game_test_basics" with GoogleTest for the tests of each. What uses the last three is most of
# the code and little of the running time: the test build leaves it unoptimised, which halves its compile time. It also leaves
# out checks that keep a record for each access, which made the programs half as large again: the address sanitizer finds
# null and overruns by itself, and only the engine reads numbers from places that may be misaligned.
function(add_precompiled_basics)
    add_precompiled(basics <engine/Basics.h>)
    add_precompiled(test_basics <engine/Basics.h> <gtest/gtest.h>)
    add_precompiled(game_basics <client/GameBasics.h>)
    add_precompiled(game_test_basics <client/GameBasics.h> <gtest/gtest.h> <tests/client/RunningClient.h>)
    foreach(name test_basics game_basics game_test_basics)
        target_compile_options(${name} PRIVATE
            $<$<CONFIG:Debug>:-O0> $<$<BOOL:${CLIENT_SANITIZE}>:-fno-sanitize=null,alignment,object-size>)
    endforeach()
    foreach(name game_basics game_test_basics)
        target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
        target_compile_definitions(${name} PRIVATE ${GAME_DEFINITIONS})
    endforeach()
    foreach(name test_basics game_test_basics)
        target_link_libraries(${name} PRIVATE GTest::gtest)
    endforeach()
endfunction()

function(add_precompiled name)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${name}.cpp CONTENT "")
    add_library(${name} STATIC ${CMAKE_BINARY_DIR}/${name}.cpp)
    target_include_directories(${name} PRIVATE ${ENGINE_INCLUDE_ROOT})
    target_precompile_headers(${name} PRIVATE ${ARGN})

    # The compiled header holds the names of its folders: each checkout compiles its own, and ccache tells it by the text
    # beside it, which is the same everywhere.
    set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
    set(header ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx)
    set(text ${header}.pch.sum)
    # Debian dates a header by the making of its package, so after an update it may still look older than the last build. The
    # list of the package's files is as new as its installation.
    set(lists /var/lib/dpkg/info)
    file(GLOB packages CONFIGURE_DEPENDS ${lists}/libc6-dev:*.list ${lists}/linux-libc-dev*.list ${lists}/libstdc++-*-dev*.list
         ${lists}/libclang-common-*.list ${lists}/libgtest-dev*.list ${lists}/libtsl-ordered-map-dev*.list)
    set_source_files_properties(${header}.cxx PROPERTIES OBJECT_DEPENDS "${packages}")
    set(folders $<TARGET_PROPERTY:${name},INCLUDE_DIRECTORIES>)
    set(definitions $<TARGET_PROPERTY:${name},COMPILE_DEFINITIONS>)
    add_custom_command(OUTPUT ${text}
        COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 "-I$<JOIN:${folders},;-I>"
            "$<$<BOOL:${definitions}>:-D$<JOIN:${definitions},;-D>>"
            -x c++-header -w -E -P -dD -MD -MF ${text}.d -MQ ${text} -o ${text} ${header}
        DEPENDS ${packages} DEPFILE ${text}.d COMMENT "" VERBATIM COMMAND_EXPAND_LISTS)
    add_custom_target(${name}_text DEPENDS ${text})
endfunction()

function(use_precompiled target name)
    target_precompile_headers(${target} REUSE_FROM ${name})
    target_compile_options(${target} PRIVATE $<TARGET_PROPERTY:${name},COMPILE_OPTIONS>)
    add_dependencies(${target} ${name}_text)
endfunction()

# engine_room(NAME [USES room...] [LIBRARIES library...])
function(engine_room name)
    cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/engine/${name}/*.cpp)
    if(NOT sources)
        return()
    endif()
    joined_by_folder(joined ${CMAKE_SOURCE_DIR}/src ${sources})
    add_library(engine_${name} STATIC ${joined})
    target_include_directories(engine_${name} PUBLIC ${ENGINE_INCLUDE_ROOT})
    use_precompiled(engine_${name} basics)
    foreach(used ${ROOM_USES})
        target_link_libraries(engine_${name} PUBLIC engine_${used})
    endforeach()
    target_link_libraries(engine_${name} PUBLIC Threads::Threads PRIVATE ${ROOM_LIBRARIES})
    set_property(GLOBAL APPEND PROPERTY ENGINE_ROOMS engine_${name})
    room_tests("engine_${name};engine" ${CMAKE_SOURCE_DIR}/tests/engine/${name} test_engine_${name} test_basics)
endfunction()

# with_class_list(NAME [LIBRARY...]): NAME is all rooms of the engine, the libraries, and the list of their classes
# (engine::Classes::RegisterListed).
function(with_class_list name)
    get_property(libraries GLOBAL PROPERTY ENGINE_ROOMS)
    list(APPEND libraries ${ARGN})
    list(TRANSFORM libraries REPLACE ".+" "$<TARGET_FILE:\\0>" OUTPUT_VARIABLE files)
    set(source ${CMAKE_CURRENT_BINARY_DIR}/${name}_classes.cpp)
    set(script ${CMAKE_SOURCE_DIR}/cmake/ListClasses.cmake)
    add_custom_command(OUTPUT ${source}
        COMMAND ${CMAKE_COMMAND} -DNM=${CMAKE_NM} "-DLIBRARIES=${files}" -DOUTPUT=${source} -P ${script}
        DEPENDS ${libraries} ${script} COMMENT "Listing the classes of ${name}" VERBATIM)
    add_library(${name} STATIC ${source})
    use_precompiled(${name} basics)
    target_link_libraries(${name} PUBLIC ${libraries})
endfunction()

# joined_by_folder(RESULT ROOT SOURCE...): one source for each folder below ROOT, which includes those of that folder.
# Their headers are then read once, which saves most of the compile time; names that are local to a file must differ
# within its folder.
function(joined_by_folder result root)
    set(folders)
    foreach(source ${ARGN})
        cmake_path(ABSOLUTE_PATH source)
        file(RELATIVE_PATH path ${root} ${source})
        cmake_path(GET path PARENT_PATH folder)
        list(APPEND folders ${folder})
        string(APPEND includes_${folder} "#include \"${path}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES folders)
    set(joined)
    foreach(folder ${folders})
        file(CONFIGURE OUTPUT joined/${folder}.cpp CONTENT "${includes_${folder}}")
        list(APPEND joined ${CMAKE_CURRENT_BINARY_DIR}/joined/${folder}.cpp)
    endforeach()
    set(${result} ${joined} PARENT_SCOPE)
endfunction()

# game_library(): every folder below src/ but the engine's as one library, "game_code"; they may call one another. Programs
# link "game", which brings the list of classes too. Each folder has a test program, as test_core for tests/core.
function(game_library)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*.cpp)
    file(GLOB programs ${CMAKE_SOURCE_DIR}/src/*.cpp)
    file(GLOB_RECURSE engine ${CMAKE_SOURCE_DIR}/src/engine/*.cpp)
    list(REMOVE_ITEM sources ${programs} ${engine})
    joined_by_folder(joined ${CMAKE_SOURCE_DIR}/src ${sources})
    add_library(game_code STATIC ${joined})
    target_include_directories(game_code PUBLIC ${ENGINE_INCLUDE_ROOT} ${CMAKE_SOURCE_DIR}/src)
    target_compile_definitions(game_code PUBLIC ${GAME_DEFINITIONS})
    use_precompiled(game_code game_basics)
    get_property(rooms GLOBAL PROPERTY ENGINE_ROOMS)
    target_link_libraries(game_code PUBLIC ${rooms})
    with_class_list(game game_code)

    file(GLOB folders CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/tests ${CMAKE_SOURCE_DIR}/tests/*)
    list(REMOVE_ITEM folders engine)
    foreach(folder ${folders})
        room_tests("game;standin_content" ${CMAKE_SOURCE_DIR}/tests/${folder} test_${folder} game_test_basics)
    endforeach()
endfunction()

# room_tests(LIBRARY FOLDER NAME PRECOMPILED): one test program for the folder, if it has tests.
function(room_tests library folder name precompiled)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${folder}/*.cpp)
    if(NOT tests)
        return()
    endif()
    joined_by_folder(joined ${CMAKE_SOURCE_DIR} ${tests})
    add_executable(${name} ${joined})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    use_precompiled(${name} ${precompiled})
    target_link_libraries(${name} PRIVATE ${library} test_main)

    # ctest asks the program for its suites.
    set(listing ${CMAKE_CURRENT_BINARY_DIR}/${name}_suites.cmake)
    file(GENERATE OUTPUT ${listing} CONTENT
        "set(PROGRAM \"$<TARGET_FILE:${name}>\")\nset(ROOT \"${CMAKE_SOURCE_DIR}\")\ninclude(\"\${ROOT}/cmake/ListSuites.cmake\")\n")
    set_property(DIRECTORY APPEND PROPERTY TEST_INCLUDE_FILES ${listing})
endfunction()
