/*
 * Fills a QObject from an XML element through its Qt properties, converting each attribute to the
 * type that the property declares, and bounds and scales lengths.
 */
#include "ui/composite/waiting/KLumioWaitingPathHelper.h"

#include "ui/draw/DesignPixels.h"

#include <QMetaProperty>

#include <pugixml.hpp>

namespace {

QVariant valueOfType(int type, const QString& text)
{
    switch (type) {
    case QMetaType::Bool:
        return text == QLatin1String("true");
    case QMetaType::Int:
        return text.toInt();
    case QMetaType::UInt:
        return text.toUInt();
    case QMetaType::Double:
        return text.toDouble();
    case QMetaType::QString:
        return text;
    default:
        return {};
    }
}

} // namespace

void KLumioWaitingPathHelper::parseElementAttr(QObject* object, const pugi::xml_node& element)
{
    if (!object)
        return;
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const int index = object->metaObject()->indexOfProperty(attribute.name());
        // For an unknown attribute the index is -1, which gives a property that isn't writable, so
        // the attribute is ignored.
        const QMetaProperty property = object->metaObject()->property(index);
        if (property.isWritable())
            property.write(object, valueOfType(property.userType(), QString::fromUtf8(attribute.value())));
    }
}

int KLumioWaitingPathHelper::scaledLength(int designPixels)
{
    constexpr int longest = 100000;
    // The limit applies before scaling, so 250000 is scaled as 100000.
    return scaled(qBound(-longest, designPixels, longest));
}
