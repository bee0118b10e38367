#include "services/telemetry/DeviceType.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

struct Enclosure
{
    int type;
    const char* name;
};

// The names that are used in reports. Their spelling may not change.
constexpr Enclosure Enclosures[] = {
    {1, "Other"},    {2, "Unknown"},     {3, "Desktop"},     {4, "Low Profile Desktop"},
    {8, "Portable"}, {9, "Laptop"},      {10, "Notebook"},   {13, "All in One"},
    {30, "Tablet"},  {31, "Convertble"}, {32, "Detachable"},
};

} // namespace

QString deviceTypeText(int enclosureType)
{
    if (enclosureType == 0)
        return {};
    QString name = QString::number(enclosureType);
    for (const Enclosure& enclosure : Enclosures) {
        if (enclosure.type == enclosureType)
            name = enclosure.name;
    }
    return QJsonDocument(QJsonArray{name}).toJson(QJsonDocument::Compact);
}
