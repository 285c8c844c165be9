# Plays the game as the host does.
target_include_directories(bench_hud PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(bench_hud PRIVATE orrin_host PkgConfig::GLES)
target_compile_definitions(bench_hud PRIVATE PLAY="${CMAKE_CURRENT_SOURCE_DIR}/hud.play")
add_dependencies(bench_hud content)
