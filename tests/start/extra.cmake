# The game as a whole, with the game server of the desk beside it.
target_link_libraries(test_start PRIVATE orrin_server)
target_compile_definitions(test_start PRIVATE BUILD_DIR="${CMAKE_BINARY_DIR}")
add_dependencies(test_start content)
