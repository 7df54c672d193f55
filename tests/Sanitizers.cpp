// How the sanitizers and the disk behave in the tests, and in the client that journeys play.

// Read by the sanitizers before main. What the environment's ASAN_OPTIONS and UBSAN_OPTIONS say goes first.
extern "C" const char* __asan_default_options() {
    // Fresh pages are what a test costs most, so freed memory rests for 8 MB and then stays with the process, and the
    // places of ended functions are used again after 64 KB of each size.
    return "print_suppressions=0:detect_leaks=1:strict_string_checks=1:check_initialization_order=1:"
           "quarantine_size_mb=8:max_uar_stack_size_log=16:allocator_release_to_os_interval_ms=-1:"
           "external_symbolizer_path=" TEST_SYMBOLIZER;
}

// Checked strictly, a number must stand in a text that ends. The one that curl reads lies in a buffer, before other
// bytes.
extern "C" const char* __asan_default_suppressions() {
    return "interceptor_via_lib:libcurl.so\n";
}

extern "C" const char* __ubsan_default_options() {
    return "print_stacktrace=1:external_symbolizer_path=" TEST_SYMBOLIZER;
}

// Graphics drivers leak a little, and are unloaded before leaks are looked for: only they have no module any more. The
// sound decoder loses a small record with every Ogg file that breaks off in its header.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:<unknown module>\nleak:vorbis_info_init\n";
}

#if __has_feature(address_sanitizer)
// No test outlives a power cut, and waiting for the disk took a third of their time.
extern "C" int fsync(int) {
    return 0;
}
#endif
