# These read the content set as the build packed it.
target_compile_definitions(test_tables PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_tables content)
