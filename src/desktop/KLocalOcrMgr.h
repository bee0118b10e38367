#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// Reads texts in pictures for the user, through an add-on that shows what it found. GUI thread.
class CORVANE_EXPORT KLocalOcrMgr
{
public:
    static KLocalOcrMgr& instance();

    // The text is for the add-on: the picture's file.
    bool trigger(const QString& text);

private:
    KLocalOcrMgr() = default;
    bool loadLibrary();

    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_entry; // the add-on's
};
