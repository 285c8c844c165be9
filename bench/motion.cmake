# Figures as the build packed them, and the written-out JSON that they were packed from.
target_compile_definitions(bench_motion PRIVATE
    FILLED_DIR="${CMAKE_BINARY_DIR}/desktop/content/skeletons")
