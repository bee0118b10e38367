#pragma once

#include <QVariantMap>

// Returns the facts about this machine and product that servers use to select configurations: "cid",
// "version", "product_type", "distrib_number", "osname", "osversion" and "device_type". Thread-safe.
QVariantMap deviceAttributes();
