#pragma once

#include "platform/Export.h"

#include <QSharedPointer>
#include <QString>

class QImage;
class QLibrary;

// Reads the text in a picture, through an add-on. It takes its time, in the caller's thread.
class CORVANE_EXPORT KLocalOcrSDKMgr
{
public:
    static KLocalOcrSDKMgr& instance();

    // Empty when there is no text, or nobody who could read it.
    QString ocr(QImage& image);

private:
    KLocalOcrSDKMgr() = default;

    QSharedPointer<QLibrary> m_library;
};
