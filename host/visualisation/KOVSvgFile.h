#pragma once
#include <string>
#include <string_view>

/// A picture in the SVG format.
struct KOVSvgFile {
    /// As UTF-8, from its outermost element on, so that it can stand within another one. Before that comes only what
    /// declares entities.
    std::string page;
    float width = 0, height = 0; ///< in millimetres

    /// Null, or what is wrong with the file: it has to be complete and in an encoding that the system knows, but
    /// whether a viewer knows all that is in it isn't asked. Nothing that it refers to is read.
    const char* Read(std::string_view file);
    /// Null, or what is wrong with the page for viewers, who show nothing where they can't read an entity in it.
    const char* Test() const;

    /// A page as it is shown within another one. Some viewers compute its pixels at its natural size, however large
    /// that is shown, so it gets as fine as print.
    static std::string Refine(const std::string& page);
};
