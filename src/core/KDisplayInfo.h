#pragma once

#include "platform/Export.h"

#include <QObject>

// How the desktop is spread over the screens. The answer is kept for the process: who learns of a change says
// so.
class CORVANE_EXPORT KDisplayInfo : public QObject
{
    Q_OBJECT
public:
    explicit KDisplayInfo(QObject* parent = nullptr);

    // 2 when screens show the same, 4 when the desktop goes over several, 8 for a single one, 0 without any.
    int getMode() const;
    void updateMode();
};
