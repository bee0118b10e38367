#include "ui/popups/MenuRow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenu.h"

#include <QAccessibleWidget>
#include <QPainter>
#include <QStyleOptionMenuItem>
#include <QWidgetAction>

#include <qpa/qplatformtheme.h>

namespace {

class AccessibleMenuRow : public QAccessibleWidget
{
public:
    AccessibleMenuRow(QWidget* widget, MenuRowFace* row)
        : QAccessibleWidget(widget, QAccessible::MenuItem)
        , m_row(row)
    {}

    QString text(QAccessible::Text kind) const override
    {
        const QString given = QAccessibleWidget::text(kind);
        const QAction* const action = m_row->action();
        if (!given.isEmpty() || !action)
            return given;
        if (kind == QAccessible::Name)
            return QPlatformTheme::removeMnemonics(action->text());
        return kind == QAccessible::Description ? m_row->description() : given;
    }

    QAccessible::State state() const override
    {
        QAccessible::State state = QAccessibleWidget::state();
        const QAction* const action = m_row->action();
        state.checkable = m_row->isCheckable();
        state.checked = m_row->isChecked();
        state.hasPopup = action && action->menu();
        return state;
    }

    QStringList actionNames() const override
    {
        return (widget()->isEnabled() ? QStringList(pressAction()) : QStringList()) +
               QAccessibleWidget::actionNames();
    }

    void doAction(const QString& name) override
    {
        if (name != pressAction())
            QAccessibleWidget::doAction(name);
        else if (widget()->isEnabled())
            m_row->press();
    }

private:
    MenuRowFace* const m_row;
};

QAccessibleInterface* createAccessible(const QString&, QObject* object)
{
    auto* const row = dynamic_cast<MenuRowFace*>(object);
    return row ? new AccessibleMenuRow(static_cast<QWidget*>(object), row) : nullptr;
}

} // namespace

MenuRowFace::MenuRowFace()
{
    QAccessible::installFactory(createAccessible); // Qt ignores repeated calls
}

MenuRowFace::~MenuRowFace() = default;

bool MenuRowFace::isCheckable() const
{
    return action() && action()->isCheckable();
}

bool MenuRowFace::isChecked() const
{
    return action() && action()->isChecked();
}

QString MenuRowFace::description() const
{
    return QString();
}

QSize MenuRowFace::sizeOf(const QWidget* row)
{
    QStyleOptionMenuItem option;
    option.initFrom(row);
    return row->style()->sizeFromContents(NuvoStyle::CT_MenuIconButton, &option, QSize(0, 0),
                                          NuvoMenu::relatedMenu(row));
}

bool MenuRowFace::isCurrent(const QWidget* itemWidget)
{
    const QMenu* const menu = NuvoMenu::relatedMenu(itemWidget);
    const auto* const item = menu ? qobject_cast<const QWidgetAction*>(menu->activeAction()) : nullptr;
    return item && item->defaultWidget() == itemWidget;
}

void MenuRowFace::drawFocus(QPainter* painter, const QWidget* row, const QRect& rect, int radius,
                            const QString& themeClass)
{
    const QColor color = KDrawHelper::getColorFromTheme(
        themeClass, KDrawHelper::attachPropState("border", KDrawHelper::StateFocus), Qt::blue);
    QStyleOption option;
    option.initFrom(row);
    painter->setRenderHint(QPainter::Antialiasing, radius > 0);
    KDrawHelper::drawBorder(painter, rect, QString(), &option, KDrawHelper::AllCorners, radius, -1, QString(),
                            {}, styleMetric(row, NuvoStyle::PM_MenuFocusRingWidth), color);
}

void MenuRowFace::fill(QPainter* painter, const QRect& rect, int radius, const QColor& color)
{
    painter->setRenderHint(QPainter::Antialiasing, radius > 0);
    painter->fillPath(KDrawHelper::getBoundPath(rect, radius, KDrawHelper::AllCorners), color);
}

bool MenuRowFace::isClick(const QWidget* row, const QMouseEvent* release)
{
    const NuvoMenu* const menu = NuvoMenu::relatedMenu(row);
    return release->button() == Qt::LeftButton && row->rect().contains(release->pos()) &&
           !(menu && menu->isOfPan(release));
}
