# The settings of a build, with values for development. A release sets its own with -D or a preset;
# the code reads them from "BuildSettings.h".
set(ORRIN_APP_VERSION "1.0.0" CACHE STRING "The app's version")
set(ORRIN_DATABASE_KEY "6f7272696e2d646576656c6f706d656e742d636f6e74656e742d6b65792d3031"
    CACHE STRING "Key of both local databases: 32 bytes as 64 hex digits")
set(ORRIN_SERVER_REGION_0 "http://127.0.0.1:8801" CACHE STRING "Game server of the first region")
set(ORRIN_SERVER_REGION_1 "http://127.0.0.1:8802" CACHE STRING "Game server of the second region")
set(ORRIN_DEVELOPMENT_HOST "" CACHE STRING "For the tools: the developers' own server, which gives things")
set(ORRIN_RANKING_HOST "" CACHE STRING "For the tools: the ranking service")
set(ORRIN_TIMING_HOST "" CACHE STRING "For the tools: a server that only answers, to take the time")
set(ORRIN_REGISTERED_DEVICES "" CACHE STRING "Device ids of developers, separated by commas")
set(ORRIN_STORE_PAGE "https://store.example/orrin" CACHE STRING "The app's page in the store")
set(ORRIN_COMMUNITY_PAGE "https://community.example/orrin" CACHE STRING "The players' community")
set(ORRIN_SURVEY_PAGE "https://survey.example/orrin" CACHE STRING "The beta survey")
set(ORRIN_SUPPORT_MAIL "help@support.example" CACHE STRING "Where players write to for help")
set(ORRIN_JAVA_PACKAGE "org/orrin/game" CACHE STRING "Package of the app's Java classes")

# As it stands in the names of native methods.
string(REPLACE "_" "_1" ORRIN_JNI_PACKAGE "${ORRIN_JAVA_PACKAGE}")
string(REPLACE "/" "_" ORRIN_JNI_PACKAGE "${ORRIN_JNI_PACKAGE}")

configure_file(${CMAKE_SOURCE_DIR}/cmake/BuildSettings.h.in
               ${CMAKE_BINARY_DIR}/generated/BuildSettings.h)
