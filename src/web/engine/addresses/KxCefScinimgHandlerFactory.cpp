#include "web/engine/addresses/KxCefScinimgHandlerFactory.h"

#include "platform/krt/kcmc.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QSize>

namespace {

QSize skinIconSize(const QStringList& segments)
{
    const bool isIcon = segments.size() >= 5 && segments[0].compare("icon", Qt::CaseInsensitive) == 0;
    return isIcon ? KxCefSchemeHandlerFactory::sizeOf(segments[2], segments[3]) : QSize();
}

} // namespace

QByteArray KxCefScinimgHandlerFactory::getSchemeData(int, const QString& url) const
{
    return getSkinIconData(segmentsOf(url));
}

QSize KxCefScinimgHandlerFactory::iconSize(const QStringList& segments) const
{
    return skinIconSize(segments);
}

QByteArray getSkinIconData(const QStringList& segments)
{
    const QSize size = skinIconSize(segments);
    if (size.isEmpty())
        return {};
    QString name = segments[4];
    if (name == "format_fill_ofd" && krt::kcmc::support("UseNonfinanceOFDIcon"))
        name += "_nonfinance";
    return KDrawHelper::getSkinIconByteData(name, segments[1], size.width(), size.height());
}
