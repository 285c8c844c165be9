# The player's zone lives in the tables of the content set.
add_dependencies(test_platform content)
