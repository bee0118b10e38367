#pragma once

#include <QVariantMap>

// Returns what the suite's servers are told of this machine and product, so that they can aim configurations
// at some: "cid", "version", "product_type", "distrib_number", "osname", "osversion" and "device_type".
// Thread-safe.
QVariantMap deviceAttributes();
