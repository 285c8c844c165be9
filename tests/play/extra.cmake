# What is granted and reached stands in the tables of the content set.
target_compile_definitions(test_play PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_play content)
