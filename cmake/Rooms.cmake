# A room is a folder of sources that builds as one library and has one test program beside it.

# The engine sees only itself: its include root holds a link to src/engine and nothing of the game.
set(ENGINE_INCLUDE_ROOT ${CMAKE_BINARY_DIR}/engine-only)
file(MAKE_DIRECTORY ${ENGINE_INCLUDE_ROOT})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/engine ${ENGINE_INCLUDE_ROOT}/engine SYMBOLIC)

# Two precompiled headers, compiled once each: "basics" for all sources, "test_basics" with GoogleTest for the tests.
function(add_precompiled_basics)
    add_precompiled(basics <engine/Basics.h>)
    add_precompiled(test_basics <engine/Basics.h> <gtest/gtest.h>)
    target_link_libraries(test_basics PRIVATE GTest::gtest)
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
    add_custom_command(OUTPUT ${text}
        COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -I${ENGINE_INCLUDE_ROOT} -x c++-header -w -E -P -dD -MD -MF ${text}.d
            -MT ${text} -o ${text} ${header}
        DEPFILE ${text}.d COMMENT "" VERBATIM)
    add_custom_target(${name}_text DEPENDS ${text})
endfunction()

function(use_precompiled target name)
    target_precompile_headers(${target} REUSE_FROM ${name})
    add_dependencies(${target} ${name}_text)
endfunction()

# engine_room(NAME [USES room...] [LIBRARIES library...])
function(engine_room name)
    cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/engine/${name}/*.cpp)
    if(NOT sources)
        return()
    endif()
    add_library(engine_${name} STATIC ${sources})
    target_include_directories(engine_${name} PUBLIC ${ENGINE_INCLUDE_ROOT})
    use_precompiled(engine_${name} basics)
    foreach(used ${ROOM_USES})
        target_link_libraries(engine_${name} PUBLIC engine_${used})
    endforeach()
    target_link_libraries(engine_${name} PUBLIC Threads::Threads PRIVATE ${ROOM_LIBRARIES})
    room_tests(engine_${name} ${CMAKE_SOURCE_DIR}/tests/engine/${name} test_engine_${name})
endfunction()

# game_library(FOLDER...): the game's folders below src/ as one library; they may call one another. Each has a test
# program, as test_core for tests/core. Headers are found from src/, the engine's from their own root.
function(game_library)
    set(sources)
    foreach(folder ${ARGN})
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    add_library(game STATIC ${sources})
    target_include_directories(game PUBLIC ${ENGINE_INCLUDE_ROOT} ${CMAKE_SOURCE_DIR}/src)
    use_precompiled(game basics)
    foreach(folder ${ARGN})
        room_tests(game ${CMAKE_SOURCE_DIR}/tests/${folder} test_${folder})
    endforeach()
endfunction()

# room_tests(LIBRARY FOLDER NAME): one test program for the folder, if it has tests.
function(room_tests library folder name)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${folder}/*.cpp)
    if(NOT tests)
        return()
    endif()
    add_executable(${name} ${tests})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    use_precompiled(${name} test_basics)
    target_link_libraries(${name} PRIVATE ${library} test_main)
    gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
