# Settings, currencies and months live in the tables of the content set.
target_compile_definitions(test_app PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_app content)
