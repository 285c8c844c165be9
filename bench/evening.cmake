# Plays the game as the host does.
set(EVENING ${CMAKE_CURRENT_SOURCE_DIR}/evening)
target_sources(bench_evening PRIVATE ${EVENING}/Outings.cpp)
target_include_directories(bench_evening PRIVATE ${CMAKE_CURRENT_SOURCE_DIR})
target_link_libraries(bench_evening PRIVATE orrin_host)
target_compile_definitions(bench_evening PRIVATE
    EVENING="${EVENING}/evening.play" WEEKS="${EVENING}/weeks.play")
add_dependencies(bench_evening content)

# An hour of it: zones, a lair, all treasures and the dungeon of the day have to be won.
add_test(NAME evening COMMAND bench_evening tapper 1 60)
set_tests_properties(evening PROPERTIES TIMEOUT 600 COST 100)
