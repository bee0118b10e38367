#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QSharedPointer>

class QLibrary;

// Starts text recognition in images. An add-on shows the result to the user. GUI thread only.
class CORVANE_EXPORT KLocalOcrMgr
{
public:
    static KLocalOcrMgr& instance();

    // Starts the recognition. `text` is the image file's path, which is passed to the add-on. Returns false
    // if the add-on isn't available.
    bool trigger(const QString& text);

private:
    KLocalOcrMgr() = default;
    bool loadLibrary();

    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_entry; // owned by the add-on
};

// The function of the add-on "kscreengrabocrent". Returns the object that recognises text.
extern "C" Q_DECL_EXPORT QObject* GetWrapperAppEntryObject();
