#include "ui/composite/waiting/KLumioWaitingPathHelper.h"

#include "ui/draw/DesignPixels.h"

#include <QDomElement>
#include <QMetaProperty>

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

void KLumioWaitingPathHelper::parseElementAttr(QObject* object, const QDomElement& element)
{
    if (!object)
        return;
    const QDomNamedNodeMap attributes = element.attributes();
    for (int i = 0; i < attributes.size(); ++i) {
        const QDomAttr attribute = attributes.item(i).toAttr();
        const int index = object->metaObject()->indexOfProperty(attribute.name().toLatin1());
        const QMetaProperty property = object->metaObject()->property(index);
        if (property.isWritable())
            property.write(object, valueOfType(property.userType(), attribute.value()));
    }
}

int KLumioWaitingPathHelper::scaledLength(int designPixels)
{
    constexpr int longest = 100000;
    return scaled(qBound(-longest, designPixels, longest));
}
