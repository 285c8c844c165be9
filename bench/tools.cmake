# Plays the game as the host does.
target_link_libraries(bench_tools PRIVATE orrin_host)
target_compile_definitions(bench_tools PRIVATE PLAY="${CMAKE_CURRENT_SOURCE_DIR}/hud.play")
add_dependencies(bench_tools content)
