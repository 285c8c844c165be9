# The tests read the content set as the build packed it.
add_dependencies(test_content content)
target_compile_definitions(test_content PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content"
    TEXTS_DIR="${CMAKE_SOURCE_DIR}/desktop/content/texts")
