#include "services/icons/OnlineIconNames.h"

#include <QUrl>

bool OnlineIconNames::isWebAddress(const QString& name)
{
    const QString scheme = QUrl(name).scheme(); // in lower case
    return scheme == "http" || scheme == "https";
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
