#include "filedialog/controls/Announcement.h"

#include "ui/draw/AccessibleFactory.h"

#include <QAccessibleWidget>

namespace {

class AccessibleAnnouncement : public QAccessibleWidget
{
public:
    explicit AccessibleAnnouncement(Announcement* announcement)
        : QAccessibleWidget(announcement, QAccessible::Notification)
    {}
};

} // namespace

Announcement::Announcement(QWidget* parent)
    : QWidget(parent)
{
    installAccessibleFactory<Announcement, AccessibleAnnouncement>();
    hide(); // or screen readers would say the text again whenever the parent is shown
}

void Announcement::say(const QString& text)
{
    setAccessibleName(text);
    // On Linux, Qt only passes on that something has appeared.
    for (const QAccessible::Event type : {QAccessible::Alert, QAccessible::ObjectShow}) {
        QAccessibleEvent event(this, type);
        QAccessible::updateAccessibility(&event);
    }
}

#include "moc_Announcement.cpp"
