# How the folders of src/ become libraries.
#
# A library sees its own headers and those of the libraries it declares, and no others: its include
# path holds one folder for each of them, with a link to the sources inside. So an #include that
# breaks the order of the layers does not compile.

include(cmake/precompiled.cmake)

# Turns the schema files of a folder into structs and their descriptors, for the target NAME. Sets
# records, generated and generated_root for the caller.
function(generate_records name root folder imports)
  list(REMOVE_DUPLICATES imports)
  file(GLOB_RECURSE records CONFIGURE_DEPENDS ${root}/${folder}/*.records)
  set_property(GLOBAL PROPERTY ${name}_RECORDS ${records} ${imports})
  set(records ${records} PARENT_SCOPE)
  if(NOT records)
    return()
  endif()
  set(output ${CMAKE_BINARY_DIR}/generated/${name})
  set(made ${output}/${folder}/all_records.cpp ${output}/${folder}/all_records.h)
  foreach(file IN LISTS records)
    file(RELATIVE_PATH file ${root} ${file})
    string(REGEX REPLACE "\\.records$" "" file ${file})
    list(APPEND made ${output}/${file}.cpp ${output}/${file}.h)
  endforeach()
  # Ninja repeats the command and its outputs when it fails. So that the fault can be seen among them,
  # the schema files stand in a list, and the generated ones belong to a second command.
  set(list ${output}/schemas.txt)
  list(JOIN records "\n" own)
  list(JOIN imports "\n" others)
  file(CONFIGURE OUTPUT ${list} CONTENT "${own}\n--import\n${others}\n" @ONLY)
  add_custom_command(
    OUTPUT ${output}/made
    COMMAND recordgen ${root} ${output} ${folder} ${list}
    COMMAND ${CMAKE_COMMAND} -E touch ${output}/made
    DEPENDS recordgen ${list} ${records} ${imports}
    COMMENT "Records of ${folder}" VERBATIM)
  add_custom_command(
    OUTPUT ${made}
    COMMAND ${CMAKE_COMMAND} -E true
    DEPENDS ${output}/made
    COMMENT "Records of ${folder} in C++" VERBATIM)
  # Whoever sees the headers of the target waits for the generated ones.
  add_custom_target(${name}_records DEPENDS ${made})
  set(generated ${made} PARENT_SCOPE)
  set(generated_root ${output} PARENT_SCOPE)
endfunction()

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
  set(imports)
  set(below)
  foreach(other IN LISTS LIB_DEPENDS)
    string(REPLACE "/" "_" other ${other})
    list(APPEND needs ${other})
    get_property(known GLOBAL PROPERTY ${other}_RECORDS)
    list(APPEND imports ${known})
    get_property(known GLOBAL PROPERTY ${other}_BELOW)
    list(APPEND below ${known} ${other})
  endforeach()
  list(REMOVE_DUPLICATES below)
  set_property(GLOBAL PROPERTY ${name}_BELOW ${below})

  list(REMOVE_DUPLICATES imports)

  generate_records(${name} ${CMAKE_SOURCE_DIR}/src ${folder} "${imports}")

  if(NOT sources AND NOT records)  # headers alone, so far
    add_library(${name} INTERFACE)
    target_include_directories(${name} INTERFACE ${headers})
    target_link_libraries(${name} INTERFACE ${needs})
    return()
  endif()
  list(FILTER generated INCLUDE REGEX "\\.cpp$")
  list(APPEND sources ${generated})
  join_folders(sources)
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${headers})
  if(records)
    target_include_directories(${name} PUBLIC ${generated_root})
    add_dependencies(${name} ${name}_records)
  endif()
  target_link_libraries(${name} PUBLIC ${needs} PRIVATE ${LIB_PRIVATE_LINK})
  precompile(${name} ${below})
endfunction()

# grindle_tests(FOLDER [DEPENDS more libraries...] [PARTS n]) makes one test program from tests/FOLDER.
# PARTS is for tests that mostly wait for others: so many processes share them, and three run where one
# that computes would.
function(grindle_tests folder)
  cmake_parse_arguments(TESTS "" "PARTS" "DEPENDS;LINK;NESTED" ${ARGN})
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
  get_property(imports GLOBAL PROPERTY ${name}_RECORDS)
  generate_records(${name}_tests ${CMAKE_SOURCE_DIR}/tests ${folder} "${imports}")
  add_executable(${name}_tests ${sources} ${generated}
                               ${CMAKE_SOURCE_DIR}/tests/support/test_main.cpp)
  target_include_directories(${name}_tests PRIVATE ${CMAKE_SOURCE_DIR}/tests ${generated_root})
  if(records)
    add_dependencies(${name}_tests ${name}_tests_records)
  endif()
  target_link_libraries(${name}_tests PRIVATE ${name} ${needs} GTest::gtest)
  get_property(below GLOBAL PROPERTY ${name}_BELOW)
  # What stands in support/ is what most of these tests include.
  file(GLOB support RELATIVE ${CMAKE_SOURCE_DIR}/tests CONFIGURE_DEPENDS
       ${CMAKE_SOURCE_DIR}/tests/${folder}/support/*.h)
  list(TRANSFORM support REPLACE "(.+)" "<\\1>")
  precompile(${name}_tests ${below} ${name} HEADERS <gtest/gtest.h>
             <support/captured_log.h> ${support})
  # Tests are built far more often than they run; what they test is optimised all the same.
  target_compile_options(${name}_tests PRIVATE $<$<CONFIG:Release>:-O0>)
  if(NOT TESTS_PARTS)
    add_test(NAME ${folder} COMMAND ${name}_tests --gtest_brief=1
             WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${folder} PROPERTIES PROCESSORS 3)
    return()
  endif()
  math(EXPR last "${TESTS_PARTS} - 1")
  foreach(part RANGE ${last})
    add_test(NAME ${folder}/${part} COMMAND ${name}_tests --gtest_brief=1
             WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set(share "GTEST_TOTAL_SHARDS=${TESTS_PARTS};GTEST_SHARD_INDEX=${part}")
    set_tests_properties(${folder}/${part} PROPERTIES ENVIRONMENT "${share}" COST 10)  # they begin
  endforeach()
endfunction()
