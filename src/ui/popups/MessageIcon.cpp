/*
 * Chooses the icon for a message. A constant table pairs each kind with a skin icon name and a
 * QStyle fallback, and the lookup scans it for the first match.
 */
#include "ui/popups/MessageIcon.h"

#include <QStyle>
#include <QWidget>

namespace {

constexpr struct
{
    MessageIcon kind;
    const char* name;
    QStyle::StandardPixmap standard;
} Icons[] = {
    {MessageIcon::Information, "reminder_surface_information", QStyle::SP_MessageBoxInformation},
    {MessageIcon::Warning, "reminder_surface_warning", QStyle::SP_MessageBoxWarning},
    {MessageIcon::Error, "reminder_surface_error", QStyle::SP_MessageBoxCritical},
    {MessageIcon::Question, "reminder_surface_question", QStyle::SP_MessageBoxQuestion},
    {MessageIcon::Success, "reminder_surface_success", QStyle::SP_DialogApplyButton},
    {MessageIcon::Waiting, "reminder_surface_waiting", QStyle::SP_MessageBoxInformation},
};

} // namespace

QIcon messageIcon(MessageIcon kind, const QWidget* widget, const QString& themeClass,
                  KDrawHelper::IconDimension dimension)
{
    // In the branch for an empty theme class, widget is dereferenced for its style, so it must not
    // be null there.
    for (const auto& icon : Icons) {
        if (icon.kind == kind)
            return themeClass.isEmpty() ? widget->style()->standardIcon(icon.standard)
                                        : KDrawHelper::loadIcon(icon.name, widget, dimension);
    }
    // MessageIcon::None has no row in the table, so it ends here with a null icon.
    return QIcon();
}
