# Heroes, skills and figures come from the content set.
add_dependencies(test_skills content)
