# The player's zone lives in the tables of the content set.
target_compile_definitions(test_platform PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_platform content)
