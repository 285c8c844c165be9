# The source in the strict form that any parser reads.
set(STRICT ${CMAKE_CURRENT_BINARY_DIR}/layer_popup.json)
add_custom_command(OUTPUT ${STRICT}
    COMMAND ${FLATC} --json --strict-json --raw-binary -o ${CMAKE_CURRENT_BINARY_DIR}
            ${CMAKE_SOURCE_DIR}/engine/layout/Layout.fbs --
            ${CMAKE_BINARY_DIR}/content/res/dev/csb/popup/layer_popup.csb
    DEPENDS content_layouts VERBATIM)
target_sources(bench_layouts PRIVATE ${STRICT})
target_compile_definitions(bench_layouts PRIVATE SOURCE_JSON="${STRICT}")
