// Part of every program of the checked build. Drawing drivers take the memory of their threads along
// when they are unloaded, and the search for leaks at the end stumbles over it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
