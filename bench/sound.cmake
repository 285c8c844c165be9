target_link_libraries(bench_sound PRIVATE PkgConfig::SDL)
