# Figures as the build packed them, and the written-out JSON that they were packed from.
target_include_directories(bench_motion PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_compile_definitions(bench_motion PRIVATE
    CONTENT_DIR="${CMAKE_BINARY_DIR}/content" FILLED_DIR="${CMAKE_BINARY_DIR}/desktop/content/skeletons")
add_dependencies(bench_motion content)
