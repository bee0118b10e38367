#pragma once

#include <QByteArray>

class QString;

namespace servers {

// The drawing for that sample application, as SVG; empty when there is none.
QByteArray appIcon(const QString& name);

} // namespace servers
