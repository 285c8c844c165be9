# Plays the game as the host does.
target_link_libraries(bench_lairs PRIVATE orrin_host PkgConfig::GLES)
target_compile_definitions(bench_lairs PRIVATE PLAY="${CMAKE_CURRENT_SOURCE_DIR}/lairs.play")
add_dependencies(bench_lairs content)
