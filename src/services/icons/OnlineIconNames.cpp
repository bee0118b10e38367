#include "services/icons/OnlineIconNames.h"

#include <QFileInfo>
#include <QUrl>

bool OnlineIconNames::isWebAddress(const QString& name)
{
    const QString scheme = QUrl(name).scheme(); // in small letters
    return scheme == "http" || scheme == "https";
}

// An address also has points in its host, and may have a query.
QString OnlineIconNames::suffix(const QString& name)
{
    const QString suffix = QFileInfo(isWebAddress(name) ? QUrl(name).path() : name).suffix().toLower();
    return suffix.isEmpty() ? "svg" : suffix;
}

QString OnlineIconNames::fileName(const QString& name)
{
    return name.contains('.') ? name : name + ".svg";
}

QString OnlineIconNames::darkVariant(const QString& name)
{
    QString variant = name;
    const int dot = name.lastIndexOf('.');
    return variant.insert(dot < 0 ? name.size() : dot, "_darkback");
}
