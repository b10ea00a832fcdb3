# Makes a header Stub<Interface>.h for each annotation interface, with an implementation that answers E_NOTIMPL or an
# empty value to every call. A test's fake derives from it and overrides what the test is about:
#
#     class FakeLeader : public StubKOVIDrwLeader<> {
#     public:
#         using StubKOVIDrwLeader::StubKOVIDrwLeader;
#         int GetNbPoints() override { return 2; }
#     };
#
# cmake -DROOT=<interfaces> -DOUTPUT=<folder> -P MakeStubs.cmake
file(GLOB headers ${ROOT}/KOVI*.h)
foreach(header IN LISTS headers)
  get_filename_component(file ${header} NAME)
  file(READ ${header} text)
  set(stubs "")
  set(includes "#include \"${file}\"\n")
  while(text MATCHES "\nclass (KOVI[A-Za-z0-9]+) : public (KOV[A-Za-z0-9]+) {(.*)")
    set(name ${CMAKE_MATCH_1})
    set(parent ${CMAKE_MATCH_2})
    set(text "${CMAKE_MATCH_3}")
    string(REGEX REPLACE "\n};.*" "" body "${text}")

    set(base I)
    set(constructors I::I)
    if(NOT parent STREQUAL KOVBaseUnknown)
      set(base "Stub${parent}<I>")
      set(constructors "${base}::Stub${parent}")
      string(APPEND includes "#include \"Stub${parent}.h\"\n")
    endif()
    string(APPEND stubs "\ntemplate <class I = ${name}> class Stub${name} : public ${base} {\npublic:\n"
                        "    using ${constructors};\n")
    string(REGEX MATCHALL "\n    virtual [^;]+ = 0" operations "${body}")
    foreach(operation IN LISTS operations)
      string(REGEX REPLACE "\n    virtual (.*) = 0" "    \\1 override" operation "${operation}")
      if(operation MATCHES "^ +HRESULT ")
        string(APPEND stubs "${operation} { return E_NOTIMPL; }\n")
      elseif(operation MATCHES "^ +void ")
        string(APPEND stubs "${operation} {}\n")
      else()
        string(APPEND stubs "${operation} { return {}; }\n")
      endif()
    endforeach()
    string(APPEND stubs "};\n")
  endwhile()
  # As a system header it is spared warnings on unused parameters.
  file(CONFIGURE OUTPUT ${OUTPUT}/Stub${file} @ONLY CONTENT
       "// Generated from ${file}.\n#pragma once\n#pragma GCC system_header\n${includes}${stubs}")
endforeach()
file(TOUCH ${OUTPUT}/stamp)
