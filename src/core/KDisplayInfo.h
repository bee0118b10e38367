#pragma once

#include "platform/Export.h"

#include <QObject>

// Determines how the desktop uses the screens. The result is stored for the process, so call updateMode()
// after a change.
class CORVANE_EXPORT KDisplayInfo : public QObject
{
    Q_OBJECT
public:
    explicit KDisplayInfo(QObject* parent = nullptr);

    // Returns 2 if all screens show the same content, 4 if the desktop extends over several screens, 8 for a
    // single screen, and 0 if there is none.
    int getMode() const;
    void updateMode();
};
