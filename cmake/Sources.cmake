# All .cpp files below a folder; the build looks again each time, so new files are found.
function(orrin_sources OUT FOLDER)
    file(GLOB_RECURSE FOUND CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${FOLDER}/*.cpp)
    set(${OUT} ${FOUND} PARENT_SCOPE)
endfunction()
