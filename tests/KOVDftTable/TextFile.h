#pragma once
#include <filesystem>
#include <fstream>
#include <string>
#include <unistd.h>

/// A file that is gone after the test.
class TextFile {
public:
    TextFile() = default;
    TextFile(const TextFile&) = delete;
    ~TextFile() { std::filesystem::remove(name_); }
    /// Answers the file's name.
    const std::string& Write(const std::string& content) const
    {
        std::ofstream(name_, std::ios::binary) << content;
        return name_;
    }

private:
    const std::string name_ = std::filesystem::temp_directory_path() / ("KOVTable" + std::to_string(getpid()) + ".csv");
};
