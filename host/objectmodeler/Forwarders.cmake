# Makes two headers for each interface that is declared in the headers given by patterns:
#
# TIE<Interface>.h, the forwarder that KOV_TIE binds. Include it where a KOV_TIE line stands, and nowhere else.
#
# Stub<Interface>.h, an implementation that answers E_NOTIMPL, or another code, or an empty value to every call. Who
# serves little of a large interface derives from it, as a test's fake does, and overrides what it is about:
#
#     class FakeLeader : public StubKOVIDrwLeader<> {
#     public:
#         using StubKOVIDrwLeader::StubKOVIDrwLeader;
#         int GetNbPoints() override { return 2; }
#     };
#
# An interface is a class that opens with KOV_INTERFACE; its operations are those that are purely virtual, with named
# parameters. This runs when the build is configured, which editing an interface brings about; a header whose content
# stays the same isn't written, so that nothing is rebuilt for it.
function(kov_make_forwarders output)
  file(GLOB_RECURSE headers CONFIGURE_DEPENDS ${ARGN})
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${headers})
  foreach(header IN LISTS headers)
    get_filename_component(file ${header} NAME)
    file(READ ${header} text)
    while(text MATCHES "\nclass ([A-Za-z0-9]+) : public ([A-Za-z0-9]+) {\n    KOV_INTERFACE(.*)")
      set(name ${CMAKE_MATCH_1})
      set(parent ${CMAKE_MATCH_2})
      set(text "${CMAKE_MATCH_3}")
      string(REGEX REPLACE "\n};.*" "" body "${text}")

      set(tieBase KOVTie)
      set(stubBase I)
      set(stubConstructors I::I)
      set(tie "#include \"${file}\"\n")
      set(stub "#include \"${file}\"\n")
      if(NOT parent STREQUAL KOVBaseUnknown)
        set(tieBase TIE${parent})
        set(stubBase "Stub${parent}<I, Answer>")
        set(stubConstructors "${stubBase}::Stub${parent}")
        string(APPEND tie "#include \"TIE${parent}.h\"\n")
        string(APPEND stub "#include \"Stub${parent}.h\"\n")
      endif()
      string(APPEND tie "\ntemplate <class C, class I = ${name}> class TIE${name} : public ${tieBase}<C, I> {\npublic:\n"
                        "    using ${tieBase}<C, I>::${tieBase};\n")
      string(APPEND stub "\ntemplate <class I = ${name}, HRESULT Answer = E_NOTIMPL>\n"
                         "class Stub${name} : public ${stubBase} {\npublic:\n    using ${stubConstructors};\n")

      # A template doesn't find the types that its base declares.
      string(REGEX MATCHALL "\n    (enum|struct|using) [A-Za-z0-9]+" types "${body}")
      foreach(type IN LISTS types)
        string(REGEX REPLACE ".* " "" type "${type}")
        string(APPEND tie "    using ${type} = ${name}::${type};\n")
        string(APPEND stub "    using ${type} = ${name}::${type};\n")
      endforeach()

      string(REGEX MATCHALL "\n    virtual [^;]+ = 0" operations "${body}")
      foreach(operation IN LISTS operations)
        string(REGEX REPLACE "\n    virtual (.*) = 0" "\\1" operation "${operation}")
        string(REGEX REPLACE " = [^,)]+" "" operation "${operation}") # default arguments
        string(REGEX MATCH "([A-Za-z0-9_]+)\\((.*)\\)" call "${operation}")
        set(call ${CMAKE_MATCH_1})
        string(REGEX REPLACE "<[^<>]*>" "" arguments "${CMAKE_MATCH_2}")
        string(REGEX REPLACE "[^,]*[ *&]([A-Za-z0-9_]+)" "\\1" arguments "${arguments}")
        set(call "this->implementation_->${call}(${arguments})")
        if(operation MATCHES "^void ")
          string(APPEND tie "    ${operation} override { ${call}; }\n")
          string(APPEND stub "    ${operation} override {}\n")
        else()
          set(answer "{}")
          if(operation MATCHES "^HRESULT ")
            set(answer Answer)
          endif()
          string(APPEND tie "    ${operation} override { return ${call}; }\n")
          string(APPEND stub "    ${operation} override { return ${answer}; }\n")
        endif()
      endforeach()

      # As system headers they are spared warnings on unused parameters and hidden overloads.
      set(intro "// Generated from ${file}.\n#pragma once\n#pragma GCC system_header\n")
      file(CONFIGURE OUTPUT ${output}/forwarders/TIE${name}.h CONTENT "${intro}${tie}};\n" @ONLY)
      file(CONFIGURE OUTPUT ${output}/stubs/Stub${name}.h CONTENT "${intro}${stub}};\n" @ONLY)
    endwhile()
  endforeach()
endfunction()
