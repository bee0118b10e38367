#pragma once

#include <QByteArray>

class QString;

namespace servers {

// Returns the icon of a sample app as SVG, or an empty array if there is none.
QByteArray appIcon(const QString& name);

} // namespace servers
