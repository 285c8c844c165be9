# The kit is tested with the layouts, texts and pictures that players see.
add_dependencies(test_ui content)
