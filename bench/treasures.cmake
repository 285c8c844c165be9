# Plays the game as the host does.
target_include_directories(bench_treasures PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(bench_treasures PRIVATE orrin_host PkgConfig::GLES)
target_compile_definitions(bench_treasures PRIVATE PLAY="${CMAKE_CURRENT_SOURCE_DIR}/treasures.play")
add_dependencies(bench_treasures content)
