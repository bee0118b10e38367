#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QSize>
#include <QVariantMap>

// Sets an object's properties from a map that describes it, whose values may be texts and lists.
class CORVANE_EXPORT KAppPropertyParser
{
public:
    explicit KAppPropertyParser(const QVariantMap& descriptor);
    explicit KAppPropertyParser(const QVariant& descriptor);
    // The map that the object has as a property.
    KAppPropertyParser(const QObject* object, const char* propertyName);

    // In the order of the keys. What the object's class doesn't know becomes a dynamic property.
    void parseProperties(QObject* object) const;
    void parseProperty(QObject* object, const QString& name, const QVariant& value) const;
    // The entry is no longer there.
    QVariant take(const QString& key);
    QString takeAsString(const QString& key);

    static bool parseAsBool(const QVariant& value);
    static int parseAsInt(const QVariant& value);
    static double parseAsDouble(const QVariant& value);
    static QString parseAsString(const QVariant& value);
    static QStringList parseAsStringList(const QVariant& value);
    // The name of an icon of the app manager.
    static QIcon parseAsIcon(const QVariant& value);
    // A list of width and height; invalid for anything else.
    static QSize parseAsSize(const QVariant& value);
    static QVariant parseByType(int type, const QVariant& value);

private:
    QVariantMap m_descriptor;
};
