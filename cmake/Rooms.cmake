# A room is a folder of sources that builds as one library and has one test program beside it.

# The engine sees only itself: its include root holds a link to src/engine and nothing of the game.
set(ENGINE_INCLUDE_ROOT ${CMAKE_BINARY_DIR}/engine-only)
file(MAKE_DIRECTORY ${ENGINE_INCLUDE_ROOT})
file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/engine ${ENGINE_INCLUDE_ROOT}/engine SYMBOLIC)

# One precompiled header for all, compiled once.
function(add_precompiled_basics)
    file(WRITE ${CMAKE_BINARY_DIR}/basics.cpp "")
    add_library(basics STATIC ${CMAKE_BINARY_DIR}/basics.cpp)
    target_include_directories(basics PRIVATE ${ENGINE_INCLUDE_ROOT})
    target_precompile_headers(basics PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/Basics.h)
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
    target_precompile_headers(engine_${name} REUSE_FROM basics)
    foreach(used ${ROOM_USES})
        target_link_libraries(engine_${name} PUBLIC engine_${used})
    endforeach()
    target_link_libraries(engine_${name} PUBLIC Threads::Threads PRIVATE ${ROOM_LIBRARIES})
    room_tests(engine_${name} ${CMAKE_SOURCE_DIR}/tests/engine/${name})
endfunction()

# game_room(FOLDER [USES engine-room...] [LIBRARIES library...]): a folder below src/, as core/util. Its headers are found
# from src/, the engine's from their own root.
function(game_room folder)
    cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES" ${ARGN})
    string(REPLACE "/" "_" name game_${folder})
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${ENGINE_INCLUDE_ROOT} ${CMAKE_SOURCE_DIR}/src)
    target_precompile_headers(${name} REUSE_FROM basics)
    list(TRANSFORM ROOM_USES PREPEND engine_)
    target_link_libraries(${name} PUBLIC ${ROOM_USES} PRIVATE ${ROOM_LIBRARIES})
    room_tests(${name} ${CMAKE_SOURCE_DIR}/tests/${folder})
endfunction()

# room_tests(LIBRARY FOLDER): one test program for the folder, if it has tests.
function(room_tests library folder)
    file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${folder}/*.cpp)
    if(NOT tests)
        return()
    endif()
    add_executable(test_${library} ${tests})
    target_include_directories(test_${library} PRIVATE ${CMAKE_SOURCE_DIR})
    target_precompile_headers(test_${library} REUSE_FROM basics)
    target_link_libraries(test_${library} PRIVATE ${library} test_main)
    gtest_discover_tests(test_${library} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
