#include "ui/editors/NuvoListWidget.h"

#include "ui/draw/style/NuvoStyle_ListWidgetDrawer.h"
#include "ui/editors/NuvoListWidgetItemDelegate.h"

class NuvoListWidget::Private
{
public:
    bool isMousePressed = false;
};

NuvoListWidget::NuvoListWidget(QWidget* parent)
    : QListWidget(parent)
    , d(std::make_unique<Private>())
{
    NuvoStyle_ListWidgetDrawer::addStyleHint(this);
    setItemDelegate(new NuvoListWidgetItemDelegate(this));
    viewport()->setAutoFillBackground(false);
}

NuvoListWidget::~NuvoListWidget() = default;

void NuvoListWidget::applyThemeClass(const QString& name)
{
    if (name.isEmpty())
        return;
    setProperty(NuvoListWidgetItemDelegate::themeClassProperty, name);
    scheduleDelayedItemsLayout();
    viewport()->update();
}

bool NuvoListWidget::isMousePressed() const
{
    return d->isMousePressed;
}

void NuvoListWidget::mousePressEvent(QMouseEvent* event)
{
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
