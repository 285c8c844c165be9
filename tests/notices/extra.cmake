# What opens, and with which pictures, stands in the content set.
add_dependencies(test_notices content)
