#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QSize>
#include <QVariantMap>

// Sets an object's properties from a map, whose values can be strings and lists.
class CORVANE_EXPORT KAppPropertyParser
{
public:
    explicit KAppPropertyParser(const QVariantMap& descriptor);
    explicit KAppPropertyParser(const QVariant& descriptor);
    // Uses the map that is the value of the object's property.
    KAppPropertyParser(const QObject* object, const char* propertyName);

    // Sets the properties in the order of their keys. Names that the object's class doesn't have become
    // dynamic properties.
    void parseProperties(QObject* object) const;
    void parseProperty(QObject* object, const QString& name, const QVariant& value) const;
    // Returns the value and removes it from the map.
    QVariant take(const QString& key);
    QString takeAsString(const QString& key);

    static bool parseAsBool(const QVariant& value);
    static int parseAsInt(const QVariant& value);
    static double parseAsDouble(const QVariant& value);
    static QString parseAsString(const QVariant& value);
    static QStringList parseAsStringList(const QVariant& value);
    // Returns an icon of the app manager. `value` is its name.
    static QIcon parseAsIcon(const QVariant& value);
    // Returns a size from a list of width and height, or an invalid size if `value` is anything else.
    static QSize parseAsSize(const QVariant& value);
    static QVariant parseByType(int type, const QVariant& value);

private:
    QVariantMap m_descriptor;
};
