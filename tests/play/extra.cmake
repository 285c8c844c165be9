# Stages, monsters and heroes come from the content set; sections are the game server's.
target_link_libraries(test_play PRIVATE orrin_server)
add_dependencies(test_play content)
