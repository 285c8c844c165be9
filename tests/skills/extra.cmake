# Heroes, skills and figures come from the content set.
target_compile_definitions(test_skills PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_skills content)
