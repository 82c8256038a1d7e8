#pragma once

#include <cstdint>
#include <string_view>

// A stopwatch for what takes long enough to tell the user about.
class c_Timing {
public:
    explicit c_Timing(bool start);

    // Stops, and shows the text with the seconds: on the command line as it is, without a line feed of its
    // own, or in a message box.
    void Report(std::string_view text, bool toCommandLine);

private:
    std::uint32_t m_start = 0;  // milliseconds
    std::uint32_t m_stop = 0;
    bool m_running = false;
    bool m_started = false;
};
