target_link_libraries(bench_requests PRIVATE orrin_server PkgConfig::CURL)
target_compile_definitions(bench_requests PRIVATE BUILD_DIR="${CMAKE_BINARY_DIR}")
