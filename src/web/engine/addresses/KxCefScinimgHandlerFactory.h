#pragma once

#include "platform/Export.h"
#include "web/engine/addresses/KxCefSchemeHandlerFactory.h"

// Serves the skin's icons to pages, in the colours of a group:
//   skinimg://skin/icon/<colour group>/<width>/<height>/<icon name>
class KxCefScinimgHandlerFactory : public KxCefSchemeHandlerFactory
{
public:
    QByteArray getSchemeData(int browserId, const QString& url) const override;
    QSize iconSize(const QStringList& segments) const override;
};

// Returns the icon for the parts of such a URL's path, or null if there is none.
CORVANE_PART_EXPORT QByteArray getSkinIconData(const QStringList& segments);
