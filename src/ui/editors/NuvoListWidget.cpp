/*
 * Shows a list whose rows are painted by NuvoListWidgetItemDelegate. applyThemeClass() stores the
 * theme class in a dynamic property and the mouse handlers keep a pressed flag; the delegate reads
 * both whenever it prepares a row.
 */
#include "ui/editors/NuvoListWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle_ListWidgetDrawer.h"
#include "ui/editors/NuvoListWidgetItemDelegate.h"
#include "ui/skin/NuvoThemeSupports.h"

class NuvoListWidget::Private
{
public:
    explicit Private(NuvoListWidget* list)
        : supports(list)
    {
        // The items themselves don't show the focus.
        supports.setFocusFrameEnabled(true);
        supports.setBorderRadius(scaledHint(staticMetaObject.className(), "radius"));
    }

    NuvoThemeSupports supports;
    bool isMousePressed = false;
};

NuvoListWidget::NuvoListWidget(QWidget* parent)
    : QListWidget(parent)
    , d(std::make_unique<Private>(this))
{
    NuvoStyle_ListWidgetDrawer::addStyleHint(this);
    // The view doesn't own its delegate, so the list is made its parent and deletes it.
    setItemDelegate(new NuvoListWidgetItemDelegate(this));
    viewport()->setAutoFillBackground(false);
}

NuvoListWidget::~NuvoListWidget() = default;

void NuvoListWidget::applyThemeClass(const QString& name)
{
    if (name.isEmpty())
        return;
    setProperty(NuvoListWidgetItemDelegate::ThemeClassProperty, name);
    // Another theme class can bring another row height, so a repaint alone isn't enough.
    scheduleDelayedItemsLayout();
    viewport()->update();
}

bool NuvoListWidget::isMousePressed() const
{
    return d->isMousePressed;
}

void NuvoListWidget::mousePressEvent(QMouseEvent* event)
{
    // Set before the base handler, so that slots called from it already see the list as pressed.
    d->isMousePressed = true;
    QListWidget::mousePressEvent(event);
}

void NuvoListWidget::mouseReleaseEvent(QMouseEvent* event)
{
    QListWidget::mouseReleaseEvent(event);
    d->isMousePressed = false;
    viewport()->update();
}

#include "moc_NuvoListWidget.cpp"
