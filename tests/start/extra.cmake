# The game as a whole, with the game server of the desk beside it.
target_link_libraries(test_start PRIVATE orrin_server)
add_dependencies(test_start content)
