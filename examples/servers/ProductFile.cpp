#include "servers/ProductFile.h"

#include "servers/Servers.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QSaveFile>
#include <QStandardPaths>

namespace servers {

namespace {

const QByteArray FirstWords = "; From here on: the addresses of ";
const QByteArray LastLine = "; To here.\n";

QString folder()
{
    return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/corvane";
}

QByteArray text()
{
    QFile file(folder() + "/product.ini");
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

} // namespace

bool useInSuite(const Servers& servers, bool isUsed)
{
    QByteArray all = text();
    const int first = all.indexOf(FirstWords);
    const int last = all.indexOf(LastLine, first);
    if (first >= 0 && last >= 0)
        all.remove(first, last + LastLine.size() - first);
    // The servers' values are at the end, because the last value of a key applies.
    if (isUsed) {
        if (!all.isEmpty() && !all.endsWith('\n'))
            all += '\n';
        all += FirstWords + "the test servers.\n" + servers.productText() + LastLine;
    }
    QSaveFile file(folder() + "/product.ini");
    return QDir().mkpath(folder()) && file.open(QFile::WriteOnly) && file.write(all) == all.size() &&
           file.flush() && file.commit();
}

bool isUsedInSuite()
{
    return text().contains(FirstWords);
}

quint16 portInSuite()
{
    const QByteArray all = text();
    const int first = all.indexOf(FirstWords);
    const QRegularExpression address("https://localhost:(\\d+)");
    const auto found = address.match(first < 0 ? QString() : QString::fromUtf8(all.mid(first)));
    return found.hasMatch() ? found.captured(1).toUShort() : Servers::UsualPort;
}

} // namespace servers
