#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>

class QImage;
class QLibrary;

// Recognises the text in an image with an add-on. This can take long and runs in the calling thread.
class CORVANE_EXPORT KLocalOcrSDKMgr
{
public:
    static KLocalOcrSDKMgr& instance();

    // Returns the text, or an empty string if there is none or the add-on isn't available.
    QString ocr(QImage& image);

private:
    KLocalOcrSDKMgr() = default;

    QSharedPointer<QLibrary> m_library;
};
