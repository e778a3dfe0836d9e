// What the sanitizer must know to tell our leaks from what drivers and libraries keep until the process ends.

/// Drivers stay loaded: the memory that they hold is found through their own variables.
extern "C" int dlclose(void*) { return 0; }

extern "C" const char* __lsan_default_suppressions() {
    // Font patterns hold distances in place of addresses. The scripts' memory is their own, so what it points to looks lost.
    return "leak:libfontconfig\nleak:game::binding::pushObject\n";
}

extern "C" const char* __asan_default_options() {
    // The sanitizer's notes on where threads keep their variables are now and then wrong, and the search for leaks then reads a wild
    // address. It finds what drivers keep there without them.
    return "intercept_tls_get_addr=0";
}
