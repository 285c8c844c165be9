# What is granted and reached stands in the tables of the content set.
add_dependencies(test_items content)
