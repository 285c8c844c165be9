# What a user would take instead of numbers of our own.
find_library(GMPXX gmpxx REQUIRED)
find_library(GMP gmp REQUIRED)
target_link_libraries(bench_numbers PRIVATE ${GMPXX} ${GMP})
