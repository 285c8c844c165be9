target_compile_definitions(bench_kit PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(bench_kit content)
