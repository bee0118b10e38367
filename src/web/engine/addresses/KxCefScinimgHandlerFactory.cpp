#include "web/engine/addresses/KxCefScinimgHandlerFactory.h"

#include "platform/krt/kcmc.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QSize>

QByteArray KxCefScinimgHandlerFactory::getSchemeData(int, const QString& url) const
{
    return getSkinIconData(segmentsOf(url));
}

QByteArray getSkinIconData(const QStringList& segments)
{
    if (segments.size() < 5 || segments[0].compare("icon", Qt::CaseInsensitive) != 0)
        return {};
    const QSize size = KxCefSchemeHandlerFactory::sizeOf(segments[2], segments[3]);
    if (size.isEmpty())
        return {};
    QString name = segments[4];
    if (name == "format_fill_ofd" && krt::kcmc::support("UseNonfinanceOFDIcon"))
        name += "_nonfinance";
    return KDrawHelper::getSkinIconByteData(name, segments[1], size.width(), size.height());
}
