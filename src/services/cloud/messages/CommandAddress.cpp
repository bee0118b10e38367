#include "services/cloud/messages/CommandAddress.h"

#include <QStringList>

static const QLatin1String Scheme("mavzarn://");

QString CommandAddress::encoded(const QString& value)
{
    QString encoded;
    for (const QChar character : value) {
        const ushort code = character.unicode();
        if (code <= ' ' || code == 0x7f || character == '%' || character == '&')
            encoded += '%' + QString::number(code, 16).rightJustified(2, '0').toUpper();
        else
            encoded += character;
    }
    return encoded;
}

bool CommandAddress::isAddress(const QString& commandLine)
{
    return commandLine.startsWith(Scheme);
}

CommandAddress::CommandAddress(const QString& word)
{
    if (!isAddress(word))
        return;
    for (const QString& part : word.mid(Scheme.size()).split('&')) {
        const int equals = part.indexOf('=');
        if (equals > 0) {
            const QByteArray value = QByteArray::fromPercentEncoding(part.mid(equals + 1).toUtf8());
            m_values.insert(part.left(equals), QString::fromUtf8(value));
        }
    }
}
