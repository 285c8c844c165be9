target_include_directories(bench_battle PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_compile_definitions(bench_battle PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(bench_battle content)
