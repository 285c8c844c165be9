# Some tests read the content set as the build packed it, or build files of the engine's formats.
target_include_directories(test_engine SYSTEM PRIVATE ${CMAKE_BINARY_DIR}/formats)
add_dependencies(test_engine content)
target_include_directories(test_engine SYSTEM PRIVATE ${SDL_INCLUDE_DIRS})
target_link_libraries(test_engine PRIVATE ${SDL_LIBRARIES})
