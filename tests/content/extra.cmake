# The tests read the content set as the build packed it, and search the sources for what they ask of
# it. They need nothing of the game itself.
pkg_check_modules(VORBISFILE REQUIRED IMPORTED_TARGET vorbisfile)
set_property(TARGET test_content PROPERTY LINK_LIBRARIES PkgConfig::SQLCIPHER PkgConfig::VORBISFILE GTest::gmock)
target_include_directories(test_content PRIVATE ${CMAKE_BINARY_DIR}/generated)
target_compile_definitions(test_content PRIVATE LAYOUTS_DIR="../../../desktop/content/layouts")
add_dependencies(test_content content)
