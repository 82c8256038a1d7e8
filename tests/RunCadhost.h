#pragma once

#include "tests/TemporaryFolder.h"

#include <sys/wait.h>
#include <array>
#include <cstdio>

struct CadhostEnding {
    int status;
    std::string output;  // the dialogue, then what went wrong
};

// Where the host and its modules lie, beside the test program.
inline std::string ProgramFolder() {
    return std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/";
}

// Runs the host program in the folder, which also holds its settings, with arguments as a shell reads them.
inline CadhostEnding RunCadhost(const TemporaryFolder& folder, const std::string& arguments,
                                const std::string& language = "--language en") {
    const std::string command =
        "cd " + folder.path() +
        " && env -u DISPLAY -u WAYLAND_DISPLAY -u QT_QPA_PLATFORM XDG_CONFIG_HOME=$PWD " + ProgramFolder() +
        "cadhost " + language + " " + arguments +
        " 2>errors; status=$?; grep '^cadhost' errors; exit $status";
    CadhostEnding run;
    FILE* pipe = popen(command.c_str(), "r");
    std::array<char, 4096> buffer;
    while (const std::size_t count = std::fread(buffer.data(), 1, buffer.size(), pipe))
        run.output.append(buffer.data(), count);
    run.status = WEXITSTATUS(pclose(pipe));
    return run;
}
