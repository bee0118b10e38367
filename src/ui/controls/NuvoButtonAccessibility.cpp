#include "ui/controls/AccessibleButton.h"
#include "ui/controls/NuvoButtonPrivate.h"

namespace {

QAccessibleInterface* createAccessible(const QString& className, QObject* object)
{
    auto* const button =
        className == NuvoButton::staticMetaObject.className() ? qobject_cast<NuvoButton*>(object) : nullptr;
    return button ? new AccessibleButton(button) : nullptr;
}

} // namespace

void NuvoButton::Private::tellScreenReaders()
{
    QAccessible::installFactory(createAccessible);
}
