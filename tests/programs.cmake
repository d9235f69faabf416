# The programs of tests/ and benchmarks/.
enable_testing()
include(GoogleTest)
add_custom_target(all_tests DEPENDS playable)
add_custom_target(all_benchmarks DEPENDS playable)

# One test program and one benchmark program a folder.
function(programs folder prefix library)
    file(GLOB folders CONFIGURE_DEPENDS ${folder}/*)
    foreach(path ${folders})
        get_filename_component(name ${path} NAME)
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${path}/*.cpp)
        if(IS_DIRECTORY ${path} AND sources AND NOT name STREQUAL "support")
            add_executable(${prefix}_${name} ${sources})
            target_include_directories(${prefix}_${name} PRIVATE ${folder})
            # Only where they are used: other objects can then be shared between folders (ccache).
            foreach(source ${sources})
                file(STRINGS ${source} places REGEX "SOURCE_DIR|ASSETS_DIR")
                if(places)
                    set_source_files_properties(${source} PROPERTIES COMPILE_DEFINITIONS
                        "SOURCE_DIR=\"${CMAKE_SOURCE_DIR}\";ASSETS_DIR=\"${CMAKE_BINARY_DIR}/assets\"")
                endif()
            endforeach()
            if(name STREQUAL "play")
                # It brings the windows; a room that is taken whole must be named only once.
                link(${prefix}_${name} PRIVATE autoplay ${library})
            elseif(TARGET ${name})
                link(${prefix}_${name} PRIVATE ${name} ${library})
            else()
                link(${prefix}_${name} PRIVATE ui ${library})
            endif()
            add_dependencies(all_${folder} ${prefix}_${name})
            if(path MATCHES "tests/play$")
                # Whole runs of the client take long, so each is a test of its own beside the others.
                gtest_discover_tests(test_play WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} DISCOVERY_MODE PRE_TEST PROPERTIES LABELS play)
            elseif(prefix STREQUAL test)
                add_test(NAME ${name} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
            endif()
        endif()
    endforeach()
endfunction()

# What every test program has: one day, and an eye on the log.
file(GLOB support CONFIGURE_DEPENDS tests/support/*.cpp)
add_library(support OBJECT ${support})
target_include_directories(support PUBLIC tests)
target_compile_definitions(support PRIVATE BUILD_DIR="${CMAKE_BINARY_DIR}")
target_link_libraries(support PUBLIC engine GTest::gtest_main)
add_dependencies(support test_data game_assets)

programs(tests test support)
add_test(NAME tables COMMAND tables check WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_test(NAME rooms COMMAND ${CMAKE_SOURCE_DIR}/tests/rooms.sh)
add_dependencies(all_tests stages) # it is run by hand, but must always build
add_test(NAME failed_pack COMMAND tables pack no/such/folder/Client.msgp WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
set_tests_properties(failed_pack PROPERTIES WILL_FAIL ON)
programs(benchmarks bench benchmark::benchmark_main)
foreach(test test_account test_engine test_net test_player test_services test_shell test_start)
    target_link_libraries(${test} PRIVATE PkgConfig::HTTPLIB)
endforeach()

# The small battle of tests/crowd ends in the same bits however it is compiled: its test runs this build beside its own.
file(GLOB world CONFIGURE_DEPENDS src/engine/world/*.cpp)
add_executable(crowd_built_otherwise tests/crowd/main.cpp tests/crowd/battle.cpp src/engine/log.cpp ${world})
target_include_directories(crowd_built_otherwise PRIVATE src)
target_compile_options(crowd_built_otherwise PRIVATE $<IF:$<CONFIG:Debug>,-O2,-O0>)
target_compile_definitions(test_crowd PRIVATE BUILT_OTHERWISE="$<TARGET_FILE:crowd_built_otherwise>")
add_dependencies(test_crowd crowd_built_otherwise)
