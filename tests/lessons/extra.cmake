# Lessons come from the content set.
add_dependencies(test_lessons content)
