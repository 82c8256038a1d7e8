/*
 * Measures the milliseconds from construction to the first Report; a later Report shows the same
 * time again.
 */
#include "terrain/application/Timing.h"

#include "platform/editor/input/Prompts.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainResources.h"

c_Timing::c_Timing(bool start) : m_running(start), m_started(start) {
    if (start) m_start = m_stop = TickCount();
}

void c_Timing::Report(std::string_view text, bool toCommandLine) {
    if (m_running) m_stop = TickCount();
    m_running = false;
    // The unsigned difference stays right when the counter wraps: from 4294967000 to 704 it is
    // 1000, shown as 1.00.
    const double seconds = (m_stop - m_start) / 1000.0;
    const std::string message = m_started ? FormatText("%s Time %.2lfsec", text, seconds)
                                          : FormatText("%s Timing was never started!", text);
    if (toCommandLine)
        acedPrompt(message);
    else
        ZeminMessageBoxText(message, MessageButtons::Ok);
}
