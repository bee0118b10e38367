#include "servers/ProductFile.h"

#include "servers/Servers.h"

#include <QDir>
#include <QFile>
#include <QSaveFile>
#include <QStandardPaths>

namespace servers {

namespace {

const QByteArray FirstLine = "; From here on: the addresses of the suite's servers in small.\n";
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
    const int first = all.indexOf(FirstLine);
    const int last = all.indexOf(LastLine, first);
    if (first >= 0 && last >= 0)
        all.remove(first, last + LastLine.size() - first);
    // The last value of a name counts, so they stand at the end.
    if (isUsed) {
        if (!all.isEmpty() && !all.endsWith('\n'))
            all += '\n';
        all += FirstLine + servers.productText() + LastLine;
    }
    QSaveFile file(folder() + "/product.ini");
    return QDir().mkpath(folder()) && file.open(QFile::WriteOnly) && file.write(all) == all.size() &&
           file.flush() && file.commit();
}

bool isUsedInSuite()
{
    return text().contains(FirstLine);
}

} // namespace servers
