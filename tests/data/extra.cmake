# Numbers are compared with GMP's. The databases come from the content set as the build packed it.
find_library(GMPXX gmpxx REQUIRED)
find_library(GMP gmp REQUIRED)
target_link_libraries(test_data PRIVATE ${GMPXX} ${GMP})
add_dependencies(test_data content)
