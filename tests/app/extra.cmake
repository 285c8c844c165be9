# Settings, currencies and months live in the tables of the content set.
add_dependencies(test_app content)
