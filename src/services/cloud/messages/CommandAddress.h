#pragma once

#include <QMap>
#include <QString>

// The first word of a command line for the cloud service, such as "mavzarn://type=login&source=plix". Words
// are separated by single spaces, so "%", "&", spaces and control characters in values are percent-encoded.
class CommandAddress
{
public:
    static QString encoded(const QString& value);
    // Returns whether a command line begins with such an address.
    static bool isAddress(const QString& commandLine);

    explicit CommandAddress(const QString& word);

    QString type() const { return value("type"); }
    QString value(const QString& name) const { return m_values.value(name); }

private:
    QMap<QString, QString> m_values;
};
