#pragma once

#include "platform/editor/input/InputSource.h"

#include <deque>

// Stands between the input source and those who ask. One typed line can answer several questions ("zoom e"),
// and text that was queued comes before what the user types next.
class InputQueue {
public:
    // Text as if it were typed. It answers the question that waits at this moment; otherwise it is read when
    // the running command has ended. Two cancels in front (characters of code 3) end the command that waits.
    void queue(std::string_view text);

    // The next answer. Blanks end typed ones unless the request allows them.
    InputAnswer ask(const InputRequest& request);

    // True when nothing is left and nothing will come.
    bool hasEnded() const;
    void clear();

private:
    InputAnswer askSource(const InputRequest& request);
    std::optional<InputAnswer> takeNext(const InputRequest& request);
    std::optional<InputAnswer> takeTyped(const InputRequest& request);

    std::string m_typed;
    std::deque<std::string> m_queued;
    bool m_waits = false;
};

InputQueue& GetInputQueue();
