# The calls go to the game server of the desk.
target_link_libraries(test_net PRIVATE orrin_server)
add_dependencies(test_net content)
