# Plays the game as the host does.
set(EVENING ${CMAKE_CURRENT_SOURCE_DIR}/evening)
target_sources(bench_evening PRIVATE ${EVENING}/Outings.cpp)
target_include_directories(bench_evening PRIVATE ${CMAKE_CURRENT_SOURCE_DIR})
target_link_libraries(bench_evening PRIVATE orrin_host)
target_compile_definitions(bench_evening PRIVATE
    EVENING="${EVENING}/evening.play" WEEK="${EVENING}/week.play")
add_dependencies(bench_evening content)
