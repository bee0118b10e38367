#pragma once

#include <QString>
#include <QUrl>

// Names of online icons: whole addresses, or names of files on the content-delivery network.
namespace OnlineIconNames {

bool isWebAddress(const QString& name);
// "svg" unless the address ends otherwise.
QString suffix(const QUrl& address);
// "cloud" is "cloud.svg".
QString fileName(const QString& name);
// The drawing for dark grounds: "cloud_darkback", "cloud_darkback.svg".
QString darkVariant(const QString& name);

} // namespace OnlineIconNames
