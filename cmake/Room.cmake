# room(src/net USES data... LINKS library...)
#
# A folder is a room, and its sub-folders are shelves. Its *.cpp files make one library, its *_test.cpp files one test
# program (net_test, engine_base_test), and its *_bench.cpp files one benchmark program (run by hand). USES names the
# rooms below it, TESTS_USE those that only its tests need, so the arrows between rooms stand in one place: another
# room can't be linked, and tests/Rooms_test.cpp refuses its headers. A room is linked whole, so what names itself in
# a file of it is found.
#
# TESTS_BY_SHELF makes a test program for each shelf (game_items_test), and HEADER names what is precompiled.
function(room folder)
  cmake_parse_arguments(ROOM "TESTS_BY_SHELF" "HEADER" "USES;LINKS;TESTS_USE" ${ARGN})
  string(REGEX REPLACE "^src/" "" label ${folder})
  string(REPLACE "/" "_" name ${label})
  if(NOT ROOM_HEADER)
    set(ROOM_HEADER standard)
  endif()

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  set(tests ${sources})
  set(benches ${sources})
  list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
  list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "_(test|bench|main)\\.cpp$")

  libraries(used ${ROOM_USES})
  add_library(${name}_objects OBJECT ${sources} ${PROJECT_SOURCE_DIR}/cmake/Empty.cpp)
  target_link_libraries(${name}_objects PUBLIC house ${used} PRIVATE ${ROOM_LINKS})
  precompile(${name}_objects ${ROOM_HEADER})
  if(TOGETHER)
    together(${name}_objects ${sources})
  endif()
  if(name STREQUAL "tests" AND NOT TESTS)  # only its benchmarks need it
    set_target_properties(${name}_objects PROPERTIES EXCLUDE_FROM_ALL ON)
  endif()
  add_library(${name}_room INTERFACE)
  target_link_libraries(${name}_room INTERFACE ${name}_objects)
  set(objects $<TARGET_OBJECTS:${name}_objects>)
  if(ROOM_TESTS_BY_SHELF)
    file(GLOB shelves RELATIVE ${PROJECT_SOURCE_DIR}/${folder} ${folder}/*)
    list(FILTER shelves EXCLUDE REGEX "\\.")
  endif()
  if(LOOSE)
    foreach(shelf ${shelves})
      loose(${name} ${name}_${shelf} "$<FILTER:${objects},INCLUDE,/${folder}/${shelf}/>")
      set(objects "$<FILTER:${objects},EXCLUDE,/${folder}/${shelf}/>")
    endforeach()
    loose(${name} ${name} ${objects} ${ROOM_LINKS})
  else()
    target_link_libraries(${name}_room INTERFACE ${objects})
  endif()

  if(TESTS AND ROOM_TESTS_BY_SHELF)
    foreach(shelf ${shelves})
      set(own ${tests})
      list(FILTER own INCLUDE REGEX "/${folder}/${shelf}/")
      if(own)
        test_program(${label}/${shelf} "${own}" USES ${name} ${ROOM_TESTS_USE} LINKS ${ROOM_LINKS})
        list(APPEND shelf_tests ${name}_${shelf}_test)
      endif()
    endforeach()
    set(shelf_tests ${shelf_tests} PARENT_SCOPE)
  elseif(TESTS AND tests)
    test_program(${label} "${tests}" USES ${name} ${ROOM_TESTS_USE} LINKS ${ROOM_LINKS})
  endif()
  if(benches AND benchmark_FOUND)
    program(${name}_bench "${benches}" USES ${name} ${ROOM_TESTS_USE} LINKS ${ROOM_LINKS} benchmark::benchmark_main)
    set_target_properties(${name}_bench PROPERTIES EXCLUDE_FROM_ALL ON)
  endif()
endfunction()

# together(TARGET FILE...): the files of a folder are compiled as one, which reads their headers once. So no two of
# them may give the same name to something of their own.
function(together target)
  set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  foreach(file ${ARGN})
    file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${file})
    cmake_path(GET folder PARENT_PATH folder)
    string(REPLACE "/" "_" folder ${folder})
    set_source_files_properties(${file} PROPERTIES UNITY_GROUP ${folder})
  endforeach()
endfunction()

# loose(ROOM NAME OBJECTS LIBRARY...): a shared library of the room. What it lacks is found in the others at the start.
function(loose room name objects)
  add_library(${name}_loose SHARED ${objects} ${PROJECT_SOURCE_DIR}/cmake/Empty.cpp)
  target_link_libraries(${name}_loose PRIVATE house ${ARGN})
  set_target_properties(${name}_loose PROPERTIES LIBRARY_OUTPUT_DIRECTORY lib OUTPUT_NAME ${name})
  target_link_libraries(${room}_room INTERFACE ${name}_loose)
endfunction()

# program(NAME FILES USES room... LINKS library...)
function(program name files)
  cmake_parse_arguments(PROGRAM "" "HEADER" "USES;LINKS" ${ARGN})
  if(NOT PROGRAM_HEADER)
    set(PROGRAM_HEADER standard)
  endif()
  libraries(used ${PROGRAM_USES})
  add_executable(${name} ${files})
  target_link_libraries(${name} PRIVATE ${used} ${PROGRAM_LINKS})
  precompile(${name} ${PROGRAM_HEADER})
endfunction()

function(test_program label files)
  string(REPLACE "/" "_" name ${label}_test)
  program(${name} "${files}" HEADER testing ${ARGN} LINKS GTest::gmock GTest::gtest_main)
  set_target_properties(${name} PROPERTIES LINK_DEPENDS_NO_SHARED ON)  # it finds the new library when it starts
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 TEST_PREFIX "${label}: "
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR} PROPERTIES TIMEOUT 480)
endfunction()

# needs(TARGET PROGRAM...): those of these programs that exist need it when they run.
function(needs target)
  foreach(program ${ARGN})
    if(TARGET ${program})
      add_dependencies(${program} ${target})
    endif()
  endforeach()
endfunction()

function(libraries result)
  list(TRANSFORM ARGN REPLACE "/" "_")
  list(TRANSFORM ARGN APPEND _room)
  set(${result} ${ARGN} PARENT_SCOPE)
endfunction()
