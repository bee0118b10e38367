/*
 * Applies a map of loosely typed values to the Qt properties of an object. For each entry, the
 * declared type of the property with that name selects the conversion, and the result is set.
 * Callers can first take() entries that they handle themselves; these are gone from the map when
 * parseProperties() runs.
 */
#include "apps/centre/KAppPropertyParser.h"

#include "plugins/apps/KAppMgr.h"

#include <QMetaProperty>

KAppPropertyParser::KAppPropertyParser(const QVariantMap& descriptor)
    : m_descriptor(descriptor)
{}

KAppPropertyParser::KAppPropertyParser(const QVariant& descriptor)
    : m_descriptor(descriptor.toMap())
{}

// The object must not be null. A property that is missing or isn't a map gives an empty
// descriptor, which changes nothing.
KAppPropertyParser::KAppPropertyParser(const QObject* object, const char* propertyName)
    : m_descriptor(object->property(propertyName).toMap())
{}

void KAppPropertyParser::parseProperties(QObject* object) const
{
    for (auto entry = m_descriptor.begin(); entry != m_descriptor.end(); ++entry)
        parseProperty(object, entry.key(), *entry);
}

void KAppPropertyParser::parseProperty(QObject* object, const QString& name, const QVariant& value) const
{
    if (!object)
        return;
    const QByteArray latinName = name.toLatin1();
    const int index = object->metaObject()->indexOfProperty(latinName);
    // Type 0 stands for a name that the class doesn't declare. Its value stays unconverted, and
    // setProperty() then adds it as a dynamic property.
    const int type = index < 0 ? 0 : object->metaObject()->property(index).userType();
    const QVariant converted = parseByType(type, value);
    // A null result leaves the property as it was. Unreadable numbers aren't null: "abc" sets an
    // int property to 0.
    if (!converted.isNull())
        object->setProperty(latinName, converted);
}

QVariant KAppPropertyParser::take(const QString& key)
{
    // A missing key gives an invalid value, which takeAsString() turns into an empty string.
    return m_descriptor.take(key);
}

QString KAppPropertyParser::takeAsString(const QString& key)
{
    return parseAsString(take(key));
}

bool KAppPropertyParser::parseAsBool(const QVariant& value)
{
    return value.toBool();
}

int KAppPropertyParser::parseAsInt(const QVariant& value)
{
    return value.toInt();
}

double KAppPropertyParser::parseAsDouble(const QVariant& value)
{
    return value.toDouble();
}

QString KAppPropertyParser::parseAsString(const QVariant& value)
{
    return value.toString();
}

QStringList KAppPropertyParser::parseAsStringList(const QVariant& value)
{
    return value.toStringList();
}

QIcon KAppPropertyParser::parseAsIcon(const QVariant& value)
{
    const KAppMgr* const apps = KAppMgr::getInstance();
    // Without an app manager, names can't be resolved and the icon is empty.
    return apps ? apps->getIcon(value.toString(), true) : QIcon();
}

QSize KAppPropertyParser::parseAsSize(const QVariant& value)
{
    const QVariantList list = value.toList();
    // [16, 24] becomes 16 by 24. A list of another length gives an invalid size, not an empty one.
    return list.size() == 2 ? QSize(list[0].toInt(), list[1].toInt()) : QSize();
}

QVariant KAppPropertyParser::parseByType(int type, const QVariant& value)
{
    switch (type) {
    case QMetaType::Bool:
        return parseAsBool(value);
    case QMetaType::Int:
        return parseAsInt(value);
    case QMetaType::Double:
        return parseAsDouble(value);
    case QMetaType::QString:
        return parseAsString(value);
    case QMetaType::QStringList:
        return parseAsStringList(value);
    case QMetaType::QSize:
        return parseAsSize(value);
    case QMetaType::QIcon:
        return parseAsIcon(value);
    default:
        // Other types are passed on unchanged, which leaves any conversion to setProperty().
        return value;
    }
}
