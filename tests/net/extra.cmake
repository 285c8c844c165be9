# The calls go to the game server of the desk.
target_link_libraries(test_net PRIVATE orrin_server)
target_compile_definitions(test_net PRIVATE BUILD_DIR="${CMAKE_BINARY_DIR}")
add_dependencies(test_net content)
