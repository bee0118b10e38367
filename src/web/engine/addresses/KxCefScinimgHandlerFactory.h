#pragma once

#include "web/engine/addresses/KxCefSchemeHandlerFactory.h"

// Gives pages the skin's icons in the colours of a group:
//   skinimg://skin/icon/<colour group>/<width>/<height>/<icon name>
class KxCefScinimgHandlerFactory : public KxCefSchemeHandlerFactory
{
public:
    QByteArray getSchemeData(int browserId, const QString& url) const override;
};

// The same for the names in the path of such an address. Null when they mean no icon.
QByteArray getSkinIconData(const QStringList& segments);
