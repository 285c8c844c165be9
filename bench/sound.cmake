target_link_libraries(bench_sound PRIVATE PkgConfig::SDL)
target_include_directories(bench_sound PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_compile_definitions(bench_sound PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(bench_sound content)
