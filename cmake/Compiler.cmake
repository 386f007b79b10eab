# What every file of the house is compiled with.
add_library(house INTERFACE)
target_include_directories(house INTERFACE ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/src)
# Some libraries ask for -pthread; a precompiled header serves only files that agree on it.
set(flags -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual -Wno-missing-field-initializers
  -Wno-missing-braces -pthread)
# The standard library of Debian 12 calls a deprecated function of its own in every stable sort.
list(APPEND flags -Wno-deprecated-declarations)
# What comes from the cache must not name the tree in which it was first compiled. Newer caches name its files from the
# build's folder.
list(APPEND flags -ffile-prefix-map=${PROJECT_SOURCE_DIR}/= -ffile-prefix-map=../../=)
if(SANITIZE)
  list(APPEND flags -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  target_link_options(house INTERFACE -fsanitize=address,undefined)
endif()
if(TOGETHER)  # one file's local names would seem to hide those of its neighbours
  list(REMOVE_ITEM flags -Wshadow)
endif()
if(LOOSE)
  list(APPEND flags -fPIC -fno-semantic-interposition -fvisibility-inlines-hidden)
  # A program that uses a room which it doesn't name says so at its start, not only when it gets there.
  target_link_options(house INTERFACE LINKER:--no-as-needed,-Bsymbolic-functions,-z,now)
elseif(SANITIZE)  # at a fixed address a program starts sooner
  target_link_options(house INTERFACE -no-pie)
endif()
target_compile_options(house INTERFACE ${flags})
target_link_options(house INTERFACE -fuse-ld=mold)

# A file that was compiled in one tree is in the cache for all: paths count from the tree's root, and a precompiled
# header counts by the sum beside it. With a space in the tree's own path the cache would hand out its lists of headers
# to other trees.
find_program(CCACHE ccache)
if(CCACHE AND NOT PROJECT_SOURCE_DIR MATCHES " ")
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1
    CCACHE_PCH_EXTSUM=1 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

# header(NAME FLAG...) precompiles cmake/NAME.h, for files that are compiled with these flags too. That holds its
# tree's paths, so it never goes through the cache. Headers of an upgraded package are as old as the package, so any
# change of the system's packages makes it anew. Those who include it follow only when the project's own headers in it
# have changed.
function(header name)
  string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
  separate_arguments(preset NATIVE_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
  add_custom_command(OUTPUT ${name}.pch ${name}.pch.sum DEPENDS /var/lib/dpkg/status DEPFILE ${name}.d
    COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${preset} ${flags} ${ARGN} -I${PROJECT_SOURCE_DIR} -I${PROJECT_SOURCE_DIR}/src
      -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MMD -MF ${name}.d
      -x c++-header ${PROJECT_SOURCE_DIR}/cmake/${name}.h -o ${name}.pch
    COMMAND ${PROJECT_SOURCE_DIR}/cmake/sum ${name}.d ${name}.pch.sum VERBATIM)
  add_custom_target(${name}_pch DEPENDS ${name}.pch)
  set(${name}_flags ${ARGN} PARENT_SCOPE)
endfunction()
header(standard)
header(screens)
if(SANITIZE)
  header(views -O0)
endif()
if(TESTS)
  # A test's own lines run once: optimising them would cost more than it saves.
  header(testing -O0 -DGTEST_HAS_PTHREAD=1)
  header(playing -O0 -DGTEST_HAS_PTHREAD=1)
endif()

# Tests aren't optimised, and of a template that many files use the linker takes the first copy that it finds: this
# one, which comes before all others.
if(SANITIZE)
  add_library(templates OBJECT ${PROJECT_SOURCE_DIR}/cmake/Templates.cpp)
  target_link_libraries(templates PRIVATE house)
  target_compile_options(templates PRIVATE -O2)
  set(templates $<TARGET_OBJECTS:templates>)
endif()

function(precompile target name)
  target_compile_options(${target} PRIVATE ${${name}_flags} "SHELL:-include-pch ${name}.pch")
  add_dependencies(${target} ${name}_pch)
  get_target_property(files ${target} SOURCES)
  list(FILTER files EXCLUDE REGEX "/Empty\\.cpp$")
  set_source_files_properties(${files} PROPERTIES OBJECT_DEPENDS ${PROJECT_BINARY_DIR}/${name}.pch.sum)
endfunction()

# quick(PATTERN...): files that loop over every pixel, sample or byte would crawl under the sanitizers. They are
# optimised and go unchecked; a precompiled header doesn't allow to leave the sanitizers out altogether.
function(quick)
  if(SANITIZE)
    file(GLOB files ${ARGN})
    list(FILTER files EXCLUDE REGEX "_test\\.cpp$")
    file(CONFIGURE OUTPUT unchecked CONTENT "mainfile:*\nsrc:*\n")
    set_source_files_properties(${files} PROPERTIES COMPILE_OPTIONS "-O2;-fsanitize-ignorelist=unchecked")
  endif()
endfunction()

# hasty(TARGET REGEX): a screen's own lines run on a tap, and it is the file that is changed all day. Under the
# sanitizers these files of the target aren't optimised, and null pointers are left to the processor, which halves the
# wait for their test. Where a folder is compiled as one, the whole target isn't optimised (`views` is its header), but
# has all checks.
function(hasty target regex)
  if(SANITIZE AND NOT TOGETHER)
    add_dependencies(${target} views_pch)
    # The cache takes no file with two precompiled headers, so the target's own goes to its other files.
    get_target_property(usual ${target} COMPILE_OPTIONS)
    set_property(TARGET ${target} PROPERTY COMPILE_OPTIONS)
    string(REGEX REPLACE "SHELL:([^ ]+) " "\\1;" usual "${usual}")
    get_target_property(files ${target} SOURCES)
    list(FILTER files EXCLUDE REGEX "/Empty\\.cpp$")
    set_source_files_properties(${files} PROPERTIES COMPILE_OPTIONS "${usual}")
    list(FILTER files INCLUDE REGEX ${regex})
    set_source_files_properties(${files} PROPERTIES
      COMPILE_OPTIONS "-O0;-fsanitize-address-outline-instrumentation;-fno-sanitize=null,alignment;-include-pch;views.pch"
      OBJECT_DEPENDS ${PROJECT_BINARY_DIR}/views.pch.sum)
  endif()
endfunction()
