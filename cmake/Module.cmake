# module(NEEDS other modules and libraries TESTS_NEED what only the tests use)
#
# Makes a static library of the sources in the calling folder, named after the folder:
# engine/math becomes engine_math. Beside it, where they exist, the tests of
# tests/engine/math become engine_math_tests, and the benchmarks of bench/engine/math
# become engine_math_bench.

find_package(PkgConfig REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
include(GoogleTest)

add_library(project_options INTERFACE)
target_include_directories(project_options INTERFACE ${PROJECT_SOURCE_DIR})
target_compile_options(project_options INTERFACE -Wall -Wextra -Wno-missing-field-initializers -fno-math-errno)
# A switch that has forgotten a value is an error: a new kind of reward would pay nothing.
target_compile_options(project_options INTERFACE -Werror=switch)
# Files are called as from the project's root on. With whole paths, a failed test and a debugger would lead into the
# checkout that has filled the compiler's cache.
target_compile_options(project_options INTERFACE -ffile-prefix-map=${PROJECT_SOURCE_DIR}/=)
# This compiler sees uninitialized and overlapping memory in the standard library's own code.
target_compile_options(project_options INTERFACE -Wno-restrict -Wno-maybe-uninitialized)
if(STRICT)
  target_compile_options(project_options INTERFACE -Werror)
  set(CMAKE_DISABLE_PRECOMPILE_HEADERS ON)  # with them nobody sees that an #include is missing
endif()
if(SANITIZE)
  # Checks cost the compiler most of its time: the engine gets them all, the game those of memory.
  target_compile_options(project_options INTERFACE -O1 -g1 -fsanitize=address)
  target_link_options(project_options INTERFACE -fsanitize=address,undefined)
endif()
find_program(MOLD mold)
if(MOLD)
  target_link_options(project_options INTERFACE -fuse-ld=mold)
endif()

# The engine makes use of the compiler's longest work. The game above it is as quick with less, and ready a fifth
# sooner.
function(optimise library folder)
  if(NOT folder MATCHES "^(engine|tools)")
    target_compile_options(${library} PRIVATE $<$<CONFIG:Release>:-O1>)
  endif()
endfunction()

# Of the 70,000 lines that a source of the game comes to, 68,000 are the standard library's. They are read once for all.
function(share_standard_library library)
  if(library STREQUAL sdk)
    target_precompile_headers(sdk PRIVATE <algorithm> <array> <cmath> <coroutine> <functional> <map> <memory> <optional>
                              <set> <stdexcept> <string> <string_view> <utility> <variant> <vector>)
  else()
    target_precompile_headers(${library} REUSE_FROM sdk)
  endif()
endfunction()

function(module)
  cmake_parse_arguments(arg "" "" "NEEDS;TESTS_NEED" ${ARGN})
  file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  string(REPLACE "/" "_" name ${folder})

  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(sources)
    add_library(${name} STATIC ${sources})
    target_link_libraries(${name} PUBLIC project_options ${arg_NEEDS})
    optimise(${name} ${folder})
    if(SANITIZE AND folder MATCHES "^engine")
      target_compile_options(${name} PRIVATE -fsanitize=undefined -fno-sanitize-recover=undefined)
    endif()
    if(folder MATCHES "^(ui|scenes)")
      share_standard_library(${name})
    endif()
  else()
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE project_options ${arg_NEEDS})
  endif()

  add_checks(${folder} ${name} ${arg_TESTS_NEED})
endfunction()

# A world of the game is one library, and knows those below it. Within it the folders call each
# other in circles: a castle asks the battle whose turn it is, the battle asks the castle what
# still stands.
function(world name)
  add_library(${name} STATIC)
  target_link_libraries(${name} PUBLIC project_options ${ARGN})
  optimise(${name} ${name})
  share_standard_library(${name})
endfunction()
world(sdk)
world(player sdk)
world(field player)
world(home field)
world(devtools home)

# subsystem(NEEDS what its world needs for it TESTS_NEED what only the tests use)
#
# Adds the sources of the calling folder to its world: home/store joins home. Some lie in folders
# of their own: home/store/iap. The tests get all of the world and nothing above it, so that a
# call upwards doesn't link.
function(subsystem)
  cmake_parse_arguments(arg "" "" "NEEDS;TESTS_NEED" ${ARGN})
  file(RELATIVE_PATH folder ${PROJECT_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  string(REGEX REPLACE "/.*" "" world ${folder})
  string(REPLACE "/" "_" name ${folder})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/*/*.cpp)
  target_sources(${world} PRIVATE ${sources})
  target_link_libraries(${world} PUBLIC ${arg_NEEDS})
  add_checks(${folder} ${world} ${arg_TESTS_NEED})
  if(TARGET ${name}_tests)
    add_dependencies(${name}_tests art sounds)
    set_target_properties(${name}_tests PROPERTIES LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${world}")
  endif()
endfunction()

# The tests and benchmarks of a folder, linked with the library they test.
function(add_checks folder library)
  string(REPLACE "/" "_" name ${folder})
  file(GLOB tests CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(tests)
    add_executable(${name}_tests ${tests})
    target_link_libraries(${name}_tests PRIVATE ${library} ${ARGN} GTest::gmock GTest::gtest_main)
    optimise(${name}_tests tests)
    # A busy machine may take long to list the tests of a large program. Where the search for leaks crashes by itself,
    # as it does now and then when a thread ends meanwhile, nothing is known of the test.
    gtest_discover_tests(${name}_tests DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 120
                         WORKING_DIRECTORY ${PROJECT_SOURCE_DIR}
                         PROPERTIES SKIP_REGULAR_EXPRESSION "LeakSanitizer.has.encountered.a.fatal.error")
  endif()

  file(GLOB benches CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/bench/${folder}/*.cpp)
  if(benches AND NOT SANITIZE)
    add_executable(${name}_bench ${benches})
    target_link_libraries(${name}_bench PRIVATE ${library} ${ARGN} benchmark::benchmark_main)
  endif()
endfunction()
