#pragma once

#include <QString>
#include <QUrl>

#include <functional>

namespace webengine {

class Page;

// The result of loading a page, if the engine only reports a failure.
struct LoadStatus
{
    int httpStatus = 0; // the server's status; 0 if `error` and `text` describe the failure
    int error = 0;
    QString text;
};

// Finds the status with which loading `target` has ended and passes it to `found`. If the page is deleted
// first, doesn't call `found`. `isForm` is whether the page has sent a form to `target`.
void findLoadStatus(Page& page, const QUrl& target, bool isForm,
                    const std::function<void(const LoadStatus&)>& found);

} // namespace webengine
