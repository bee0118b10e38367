#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

// Gives pages the skin's icons in the colours of a group, at the size that they need:
//   skinimg://skin/icon/<colour group>/<width>/<height>/<icon name>
// For web views whose host adds the scheme; from any thread.
class CORVANE_EXPORT KSkinImageSchemeHandler : public KxWebViewSchemeHandler
{
public:
    static QString schemeName();

    QString getMIMEFromPath(const QString& url) override;
    void getDataFromPath(const QString& url, char** data, qint64* size) override;
    QUrl toQrcPath(const QString& url) override;
    // Pages of any site may read the pictures.
    QMap<QString, QString> getHeaderMap(const QString& url, const QString& mimeType) override;
};
