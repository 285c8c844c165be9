target_compile_definitions(bench_databases PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
target_include_directories(bench_databases PRIVATE ${CMAKE_SOURCE_DIR}/tests)
add_dependencies(bench_databases content)
