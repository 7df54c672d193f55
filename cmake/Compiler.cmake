set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)

set(CMAKE_CXX_FLAGS_RELWITHDEBINFO "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O1 -g1 -fno-omit-frame-pointer")

# Both sides of a match compute the same battle in 32-bit floats, so no fused multiply-add and no fast-math.
add_compile_options(-ffp-contract=off -Wall -Wextra -Wno-unused-parameter -Wno-invalid-offsetof
                    -Wno-missing-designated-field-initializers -fno-char8_t)
add_link_options(-fuse-ld=lld)
# The log names the functions of a call stack, and finds only exported ones.
add_link_options(-rdynamic)
# A library only names its object files, and isn't written again whole for each that changes.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <LINK_FLAGS> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <LINK_FLAGS> <OBJECTS>")

if(CLIENT_SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined)
    # The sanitizers' tables hold millions of addresses, which every test would otherwise relocate at its start.
    add_link_options(-fsanitize=address,undefined -no-pie)
endif()

# Stacks, failed checks and debuggers name sources from the project's root ("src/engine/base/Log.cpp"), wherever that lies.
file(RELATIVE_PATH ROOT_FROM_BUILD ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
add_compile_options(-ffile-compilation-dir=. -ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=${ROOT_FROM_BUILD}/=)

# Warnings in precompiled headers are told too.
set(CMAKE_PCH_PROLOGUE "")

# The compiler takes some hundred megabytes. In large pages, they cost it a fifth less time.
set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env GLIBC_TUNABLES=glibc.malloc.hugetlb=1)

# What one checkout compiled serves the next one too, in whatever folder it lies.
find_program(CCACHE ccache)
# Where it can't write, as for a user without a home, it would fail each compile.
execute_process(COMMAND sh -c "folder=$(ccache -k cache_dir) && mkdir -p \"$folder/tmp\" && test -w \"$folder/tmp\""
                RESULT_VARIABLE error ERROR_QUIET)
if(CCACHE AND NOT error)
    list(APPEND CMAKE_CXX_COMPILER_LAUNCHER
        CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=true CCACHE_NOHASHDIR=true CCACHE_ABSSTDERR=true)
    # A folder with a space serves only itself: ccache would leave its name in the lists of headers that it gives to others,
    # and these would compile everything at each build once the folder is gone.
    if(NOT CMAKE_SOURCE_DIR MATCHES " ")
        list(APPEND CMAKE_CXX_COMPILER_LAUNCHER CCACHE_BASEDIR=${CMAKE_SOURCE_DIR})
    endif()
    list(APPEND CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # CMake's own form of this option hides the paths from ccache.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)
endif()
