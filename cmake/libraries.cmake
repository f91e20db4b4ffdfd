# How the folders of src/ become libraries.
#
# A library sees its own headers and those of the libraries it declares, and no others: its include
# path holds one folder for each of them, with a link to the sources inside. So an #include that
# breaks the order of the layers does not compile.

# grindle_library(FOLDER [DEPENDS other folders...] [LINK cmake targets...] [PRIVATE_LINK ...])
# makes the library of src/FOLDER from every .cpp below it, but for folders that are libraries of
# their own (NESTED names them).
function(grindle_library folder)
  cmake_parse_arguments(LIB "" "" "DEPENDS;LINK;PRIVATE_LINK;NESTED" ${ARGN})
  string(REPLACE "/" "_" name ${folder})

  set(headers ${CMAKE_BINARY_DIR}/include/${name})
  get_filename_component(parent ${headers}/${folder} DIRECTORY)
  file(MAKE_DIRECTORY ${parent})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${headers}/${folder} SYMBOLIC)

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
  foreach(nested IN LISTS LIB_NESTED)
    list(FILTER sources EXCLUDE REGEX "/src/${nested}/")
  endforeach()

  set(needs ${LIB_LINK})
  foreach(other IN LISTS LIB_DEPENDS)
    string(REPLACE "/" "_" other ${other})
    list(APPEND needs ${other})
  endforeach()

  if(NOT sources)  # headers alone, so far
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${headers})
    target_link_libraries(${name} INTERFACE ${needs})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${headers})
  target_link_libraries(${name} PUBLIC ${needs} PRIVATE ${LIB_PRIVATE_LINK})
endfunction()

# grindle_tests(FOLDER [DEPENDS more libraries...]) makes one test program from tests/FOLDER.
function(grindle_tests folder)
  cmake_parse_arguments(TESTS "" "" "DEPENDS;LINK;NESTED" ${ARGN})
  string(REPLACE "/" "_" name ${folder})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  foreach(nested IN LISTS TESTS_NESTED)
    list(FILTER sources EXCLUDE REGEX "/tests/${nested}/")
  endforeach()
  if(NOT sources)
    return()
  endif()
  set(needs ${TESTS_LINK})
  foreach(other IN LISTS TESTS_DEPENDS)
    string(REPLACE "/" "_" other ${other})
    list(APPEND needs ${other})
  endforeach()
  add_executable(${name}_tests ${sources})
  target_include_directories(${name}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${name}_tests PRIVATE ${name} ${needs} GTest::gtest_main)
  add_test(NAME ${folder} COMMAND ${name}_tests --gtest_brief=1
           WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
