target_compile_definitions(bench_tables PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(bench_tables content)
