#pragma once

#include <QString>

// Converts the names of online icons, which are complete addresses or file names on the content delivery
// network.
namespace OnlineIconNames {

bool isWebAddress(const QString& name);
// Returns the name with a suffix: "cloud" becomes "cloud.svg".
QString fileName(const QString& name);
// Returns the name of the image for dark backgrounds: "cloud_darkback" or "cloud_darkback.svg".
QString darkVariant(const QString& name);

} // namespace OnlineIconNames
