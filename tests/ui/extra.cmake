# The kit is tested with the layouts, texts and pictures that players see.
target_compile_definitions(test_ui PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_ui content)
