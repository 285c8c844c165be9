# Numbers are compared with GMP's. The databases come from the content set as the build packed it.
find_library(GMPXX gmpxx REQUIRED)
find_library(GMP gmp REQUIRED)
target_link_libraries(test_data PRIVATE ${GMPXX} ${GMP})
target_compile_definitions(test_data PRIVATE CONTENT_DIR="${CMAKE_BINARY_DIR}/content")
add_dependencies(test_data content)
