# The tests read the content set as the build packed it, and search the sources for what they ask of
# it. They need nothing of the game itself.
set_property(TARGET test_content PROPERTY LINK_LIBRARIES PkgConfig::SQLCIPHER GTest::gmock GTest::gtest_main)
target_include_directories(test_content PRIVATE ${CMAKE_BINARY_DIR}/generated)
target_compile_definitions(test_content PRIVATE SQLITE_HAS_CODEC CONTENT_DIR="${CMAKE_BINARY_DIR}/content"
    CLASSES_DIR="${CMAKE_SOURCE_DIR}/Classes" LAYOUTS_DIR="${CMAKE_SOURCE_DIR}/desktop/content/layouts")
add_dependencies(test_content content)
