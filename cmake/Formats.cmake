# The engine's own binary formats: each "NAME.fbs" below engine/ describes one, and the code reads it
# through "NAME_generated.h" beside it in the build folder.
find_program(FLATC flatc REQUIRED)

function(orrin_formats TARGET FOLDER)
    set(GENERATED ${CMAKE_BINARY_DIR}/formats)
    file(GLOB_RECURSE SCHEMAS CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}
        ${CMAKE_SOURCE_DIR}/${FOLDER}/*.fbs)
    foreach(SCHEMA ${SCHEMAS})
        get_filename_component(FOLDER_OF ${SCHEMA} DIRECTORY)
        get_filename_component(NAME ${SCHEMA} NAME_WE)
        set(HEADER ${GENERATED}/${FOLDER_OF}/${NAME}_generated.h)
        add_custom_command(
            OUTPUT ${HEADER}
            COMMAND ${FLATC} --cpp --cpp-std c++17 --gen-object-api --cpp-field-case-style lower -o ${GENERATED}/${FOLDER_OF}
                    ${CMAKE_SOURCE_DIR}/${SCHEMA}
            DEPENDS ${CMAKE_SOURCE_DIR}/${SCHEMA}
            COMMENT "Reading the format ${SCHEMA}" VERBATIM)
        target_sources(${TARGET} PRIVATE ${HEADER})
    endforeach()
    target_include_directories(${TARGET} SYSTEM PRIVATE ${GENERATED})
endfunction()

# Figures may also be stored as JSON; the reader carries their format along.
set(FIGURES ${CMAKE_SOURCE_DIR}/engine/skeleton)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${FIGURES}/Skeleton.fbs)
file(READ ${FIGURES}/Skeleton.fbs SKELETON_SCHEMA)
configure_file(${FIGURES}/SkeletonSchema.h.in
    ${CMAKE_BINARY_DIR}/formats/engine/skeleton/SkeletonSchema.h @ONLY)
