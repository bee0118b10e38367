#include "filedialog/FileIcons.h"

#include "ui/icons/KDrawHelperIcon.h"
#include "ui/icons/KFileIconProvider.h"

QIcon fileIconFor(const QObject* list, const QFileInfo& file)
{
    QIcon icon;
    KFileIconProvider* const icons = KFileIconProvider::instance();
    if (!icons || !icons->getIconAsync(const_cast<QObject*>(list), file, true, icon))
        icon = KDrawHelper::loadIcon("format_fill_other");
    return icon;
}
