# room(engine/base USES other/room... LINKS library...)
#
# A folder is a room: its *.cpp files make one static library, its *_test.cpp files one test program, and
# its *_bench.cpp files one benchmark program (run by hand). The library is named after the folder, with "_"
# for "/". USES names the rooms below it, so the arrows between rooms stand in one place.
function(room folder)
  cmake_parse_arguments(ROOM "" "" "USES;LINKS" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  list(TRANSFORM ROOM_USES REPLACE "/" "_")

  file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp src/${folder}/*.cpp)
  set(tests ${sources})
  set(benches ${sources})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "_(test|bench|main)\\.cpp$")

  add_library(${name} STATIC ${sources} ${PROJECT_SOURCE_DIR}/cmake/empty.cpp)
  target_link_libraries(${name} PUBLIC house ${ROOM_USES} PRIVATE ${ROOM_LINKS})
  precompile(${name})

  if(TESTS AND tests)
    add_executable(${name}_test ${tests})
    target_link_libraries(${name}_test PRIVATE ${name} ${ROOM_LINKS} GTest::gmock GTest::gtest_main)
    precompile(${name}_test)
    gtest_discover_tests(${name}_test DISCOVERY_MODE PRE_TEST TEST_PREFIX "${folder}: "
      WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT 120)
  endif()
  if(benches AND benchmark_FOUND)
    add_executable(${name}_bench EXCLUDE_FROM_ALL ${benches})
    target_link_libraries(${name}_bench PRIVATE ${name} ${ROOM_LINKS} benchmark::benchmark_main)
    precompile(${name}_bench)
  endif()
endfunction()

function(precompile target)
  if(TARGET precompiled)
    target_precompile_headers(${target} REUSE_FROM precompiled)
  endif()
endfunction()
