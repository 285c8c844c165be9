# The library that a small game would take instead of a canvas of its own.
target_link_libraries(bench_drawing PRIVATE PkgConfig::SDL)
