// Every test program starts here, from ctest or by hand: no window, no sound device, readable stacks.

#include <gtest/gtest.h>

#include <cstdlib>

// Read by the sanitizers before main. What the environment's ASAN_OPTIONS and UBSAN_OPTIONS say goes first.
extern "C" const char* __asan_default_options() {
    return "print_suppressions=0:detect_leaks=1:strict_string_checks=1:check_initialization_order=1:"
           "external_symbolizer_path=" TEST_SYMBOLIZER;
}

extern "C" const char* __ubsan_default_options() {
    return "print_stacktrace=1:external_symbolizer_path=" TEST_SYMBOLIZER;
}

// Graphics drivers leak a little, and are unloaded before leaks are looked for: only they have no module any more. The
// sound decoder loses a small record with every Ogg file that breaks off in its header.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\nleak:vorbis_info_init\n";
}

int main(int argc, char** argv) {
    // Whoever wants to watch or hear a test sets another driver.
    const int keepWhatIsSet = 0;
    setenv("SDL_VIDEODRIVER", "offscreen", keepWhatIsSet);
    setenv("SDL_AUDIODRIVER", "dummy", keepWhatIsSet);

    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
