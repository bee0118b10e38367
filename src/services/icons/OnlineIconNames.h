#pragma once

#include <QString>

// Names of online icons: whole addresses, or names of files on the content-delivery network.
namespace OnlineIconNames {

bool isWebAddress(const QString& name);
// "cloud" is "cloud.svg".
QString fileName(const QString& name);
// The drawing for dark grounds: "cloud_darkback", "cloud_darkback.svg".
QString darkVariant(const QString& name);

} // namespace OnlineIconNames
