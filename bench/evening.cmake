# Plays the game as the host does.
target_link_libraries(bench_evening PRIVATE orrin_host)
target_compile_definitions(bench_evening PRIVATE PLAY="${CMAKE_CURRENT_SOURCE_DIR}/evening.play")
add_dependencies(bench_evening content)
