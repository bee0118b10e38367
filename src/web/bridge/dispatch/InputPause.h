#pragma once

#include "platform/Export.h"

#include <QObject>

#include <functional>

class QTimer;

namespace corvane {

// Withholds all typing and clicking from the program until the user has paused for half a second. Create it
// together with a dialog that a page causes, so that nobody answers the dialog with input that was meant for
// the page. Deletes itself after the pause. GUI thread only.
class CORVANE_EXPORT InputPause : public QObject
{
public:
    // Calls `ended` after the pause, unless `parent` has been deleted by then.
    explicit InputPause(QObject* parent, std::function<void()> ended = {});

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    QTimer* const m_timer;
};

} // namespace corvane
