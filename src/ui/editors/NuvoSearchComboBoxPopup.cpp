#include "ui/editors/NuvoSearchComboBoxPopup.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/editors/NuvoSearchComboBox.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QSortFilterProxyModel>

namespace {

// Returns whether a part of the widget is visible, which its containers can cut off.
bool isInSight(const QWidget* widget)
{
    QRect seen = widget->rect();
    while (!widget->isWindow() && !seen.isEmpty()) {
        seen.translate(widget->pos());
        widget = widget->parentWidget();
        seen &= widget->rect();
    }
    return !seen.isEmpty();
}

// Returns the text for a comparison that ignores case. Qt can't compare "İ" and "ı" then.
QString comparable(QString text)
{
    return text.replace(QChar(0x130), QLatin1Char('i')).replace(QChar(0x131), QLatin1Char('i'));
}

// The items that contain the search text.
class Matches : public QSortFilterProxyModel
{
public:
    Matches(const NuvoComboBox* box, QObject* parent)
        : QSortFilterProxyModel(parent)
        , m_box(box)
    {}

    // Filters all items at once. Removing the others in groups would take seconds in a long list.
    void search(const QString& text)
    {
        m_text = comparable(text);
        invalidate();
    }

protected:
    bool filterAcceptsRow(int row, const QModelIndex& parent) const override
    {
        if (m_text.isEmpty() || parent != m_box->rootModelIndex())
            return true;
        const QModelIndex item = sourceModel()->index(row, m_box->modelColumn(), parent);
        return comparable(item.data().toString()).contains(m_text, Qt::CaseInsensitive);
    }

private:
    const NuvoComboBox* const m_box;
    QString m_text;
};

} // namespace

class NuvoSearchComboBoxPopup::Private : public QObject
{
public:
    Private(NuvoSearchComboBoxPopup* popup, NuvoSearchComboBox* box)
        : popup(popup)
        , matches(new Matches(box, popup))
    {}

    // Closes the list when the box has been scrolled out of sight. Otherwise, the list follows the box. Also
    // closes the list and ends the search at a shortcut and when the mouse is pressed outside box and list.
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        auto* const box = static_cast<NuvoSearchComboBox*>(popup->comboBox());
        if (!box)
            return false;
        const auto* const widget = qobject_cast<const QWidget*>(watched);
        const bool isMoved =
            widget && event->type() == QEvent::Move && !widget->isWindow() && widget->isAncestorOf(box);
        const bool isGone = isMoved && !isInSight(box);
        // Don't use the list's geometry, for which some window managers report a wrong place.
        const bool isBeside =
            widget && event->type() == QEvent::MouseButtonPress && widget->window() != popup &&
            !box->rect().contains(box->mapFromGlobal(static_cast<const QMouseEvent*>(event)->globalPos()));
        const bool isLeft = isBeside || event->type() == QEvent::Shortcut;
        if (isGone || isLeft)
            box->hidePopup();
        else if (isMoved)
            popup->updatePosition();
        if (!isLeft)
            return false;
        // The program may use the item immediately, and delete what the event is for.
        const QPointer<QObject> alive = watched;
        box->finishSearch(true);
        return !alive;
    }

    NuvoSearchComboBoxPopup* const popup;
    Matches* const matches; // owned by the popup, like its view
    QString searchText;
};

NuvoSearchComboBoxPopup::NuvoSearchComboBoxPopup(NuvoSearchComboBox* comboBox)
    : NuvoComboBoxPopup(comboBox)
    , d(std::make_unique<Private>(this, comboBox))
{
    // If programs can't place windows, the desktop puts only tool tips and menus beside their widgets.
    setWindowFlag(platform::canPlaceWindows() ? Qt::Tool : Qt::ToolTip);
    setAttribute(Qt::WA_ShowWithoutActivating);
}

NuvoSearchComboBoxPopup::~NuvoSearchComboBoxPopup() = default;

// Search.

void NuvoSearchComboBoxPopup::search(const QString& text)
{
    if (text == d->searchText)
        return;
    d->searchText = text;
    if (auto* const own = qobject_cast<QSortFilterProxyModel*>(comboBox()->model()))
        own->setFilterFixedString(text);
    else
        d->matches->search(text);
    onRowsChanged();
}

QString NuvoSearchComboBoxPopup::searchText() const
{
    return d->searchText;
}

bool NuvoSearchComboBoxPopup::isSameName(const QString& one, const QString& other)
{
    return one.size() == other.size() && comparable(one).compare(comparable(other), Qt::CaseInsensitive) == 0;
}

QAbstractProxyModel* NuvoSearchComboBoxPopup::filter() const
{
    QAbstractItemModel* const items = comboBox()->model();
    if (qobject_cast<QSortFilterProxyModel*>(items))
        return nullptr;
    if (d->matches->sourceModel() != items)
        d->matches->setSourceModel(items);
    return d->matches;
}

// Events.

bool NuvoSearchComboBoxPopup::isClosedBy(int key)
{
    return key == Qt::Key_Escape || key == Qt::Key_Return || key == Qt::Key_Enter || key == Qt::Key_F4;
}

bool NuvoSearchComboBoxPopup::isActiveWithItsOwn(const QWidget* window)
{
    const QWidget* active = QApplication::activeWindow();
    while (active && active != window)
        active = active->parentWidget();
    return active;
}

bool NuvoSearchComboBoxPopup::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::KeyPress: {
        const auto* const key = static_cast<const QKeyEvent*>(event);
        // Some desktops activate every new window, which then gets the keys.
        return isClosedBy(key->key()) ? onViewKey(key) : QCoreApplication::sendEvent(comboBox(), event);
    }
    case QEvent::Show:
        qApp->installEventFilter(d.get());
        break;
    case QEvent::Hide:
        qApp->removeEventFilter(d.get());
        break;
    case QEvent::WindowDeactivate:
        if (!isActiveWithItsOwn(comboBox()->window()))
            comboBox()->hidePopup();
        break;
    default:
        break;
    }
    return NuvoComboBoxPopup::event(event);
}
