# These read the content set as the build packed it.
add_dependencies(test_tables content)
