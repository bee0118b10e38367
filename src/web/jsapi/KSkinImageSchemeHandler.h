#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

// Provides the skin's icons to pages, in the colours of a colour group and at the requested size:
//   skinimg://skin/icon/<colour group>/<width>/<height>/<icon name>
// The host must add the scheme to its web views. Thread-safe.
class CORVANE_EXPORT KSkinImageSchemeHandler : public KxWebViewSchemeHandler
{
public:
    static QString schemeName();

    QString getMIMEFromPath(const QString& url) override;
    void getDataFromPath(const QString& url, char** data, qint64* size) override;
    QUrl toQrcPath(const QString& url) override;
    // Returns headers that allow pages of all sites to read the images.
    QMap<QString, QString> getHeaderMap(const QString& url, const QString& mimeType) override;
};
