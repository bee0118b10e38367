#pragma once

#include <QString>

#include <functional>

namespace webengine {

class Page;

// What became of a page that the engine only calls a failure.
struct LoadStatus
{
    int httpStatus = 0; // of the server's answer; 0 when the rest says what went wrong
    int error = 0;
    QString text;
};

// Finds it out; nothing is told when the page is gone by then.
void findLoadStatus(Page& page, const std::function<void(const LoadStatus&)>& found);

} // namespace webengine
