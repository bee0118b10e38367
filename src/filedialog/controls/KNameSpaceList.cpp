#include "filedialog/controls/KNameSpaceList.h"

#include "filedialog/KFileDialogEx.h"
#include "ui/controls/FocusOrder.h"
#include "ui/controls/KSeparatorLine.h"
#include "ui/controls/NuvoFloatingScrollBarSupport.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/PlainText.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QKeyEvent>
#include <QVBoxLayout>

namespace {

constexpr int SeparatorHeight = 9;

} // namespace

KNameSpaceList::KNameSpaceList(int id, QWidget* parent)
    : QListWidget(parent)
{
    setObjectName(QString::number(id));
    setFrameShape(QFrame::NoFrame);
    setIconSize({scaled(16), scaled(16)});
    setTextElideMode(Qt::ElideRight);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    new NuvoFloatingScrollBarSupport(this);
    // After a click on a place, the user types a file name, which must not search the list.
    setFocusPolicy(Qt::TabFocus);
    // On some desktops, itemActivated() needs a double click, on others it is also emitted for a single one.
    connect(this, &QListWidget::itemClicked, this, &KNameSpaceList::choose);
}

KNameSpaceList::~KNameSpaceList()
{
    if (m_widget)
        m_widget->setParent(nullptr);
}

void KNameSpaceList::setEmbeddedWidget(QWidget* widget)
{
    m_widget = widget;
}

void KNameSpaceList::setEntries(const NavigationEntries& entries)
{
    const int selected = std::exchange(m_chosenId, NavigationId::None);
    // Rows delete the widgets in them.
    if (m_widget)
        m_widget->setParent(nullptr);
    clear();
    m_entries = entries;
    for (const NavigationEntry& entry : entries)
        addEntry(entry);
    selectItemById(selected);
}

void KNameSpaceList::addEntry(const NavigationEntry& entry)
{
    auto* const item = new QListWidgetItem(entry.text, this);
    QWidget* content = nullptr;
    if (entry.kind == NavigationEntry::Separator) {
        auto* const line = new KSeparatorLine(this, Qt::Horizontal);
        const int room = scaled(SeparatorHeight) / 2;
        line->setMargin({0, room, 0, room});
        content = line;
        item->setSizeHint({0, 2 * room + line->lineWidth()});
    } else if (entry.kind == NavigationEntry::EmbeddedWidget && m_widget) {
        // The row deletes this widget, but not m_widget.
        content = new QWidget;
        auto* const layout = new QVBoxLayout(content);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(m_widget);
        m_widget->show();
        item->setText(QString());
        item->setSizeHint({0, content->sizeHint().height()});
    } else {
        // Programs can set the path of an image.
        item->setIcon(entry.icon.contains('/') ? KDrawHelper::loadFullPathIcon(entry.icon)
                                               : KDrawHelper::loadIcon(entry.icon));
    }
    if (content) {
        item->setFlags(Qt::NoItemFlags);
        setItemWidget(item, content);
        content->show();
        // Otherwise, Tab would reach the new widget last in the window.
        moveFocusBehind(this, viewport());
    } else {
        showState(count() - 1);
    }
}

bool KNameSpaceList::isSelectable(int id) const
{
    const int row = indexOfId(m_entries, id);
    return row >= 0 && !m_entries[row].isForbidden && (m_lockedId == NavigationId::None || m_lockedId == id);
}

void KNameSpaceList::showState(int row)
{
    const NavigationEntry& entry = m_entries[row];
    QListWidgetItem* const item = this->item(row);
    const bool canBeChosen = isSelectable(entry.id);
    item->setFlags(canBeChosen ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags);
    QString tip = entry.text;
    if (entry.isForbidden)
        tip += " (" + entry.forbiddenReason + ')';
    else if (!canBeChosen)
        tip = KFileDialogEx::tr("The company's files can only be saved to that company");
    item->setToolTip(plainToolTip(tip));
}

void KNameSpaceList::setLockedItem(int id)
{
    m_lockedId = id;
    for (int row = 0; row < m_entries.size(); ++row) {
        if (m_entries[row].kind == NavigationEntry::Place)
            showState(row);
    }
    selectItemById(id);
}

bool KNameSpaceList::selectItemById(int id, bool notify)
{
    const int row = id == NavigationId::None ? -1 : indexOfId(m_entries, id);
    if (row < 0 && id != NavigationId::None)
        return false;
    m_chosenId = id;
    markChosen();
    if (notify && row >= 0)
        Q_EMIT placeChosen(id);
    return true;
}

// Without the focus, only selects the row: screen readers announce each new current row as if it were
// focused.
void KNameSpaceList::markChosen()
{
    const int row = m_chosenId == NavigationId::None ? -1 : indexOfId(m_entries, m_chosenId);
    if (hasFocus()) {
        setCurrentRow(row);
        return;
    }
    selectionModel()->clear();
    if (QListWidgetItem* const item = this->item(row)) {
        item->setSelected(true);
        scrollToItem(item);
    }
}

void KNameSpaceList::choose(const QListWidgetItem* item)
{
    const int id = m_entries.value(row(item)).id;
    if (!isSelectable(id))
        return;
    m_chosenId = id;
    Q_EMIT placeChosen(id);
}

// Opens the place. The keys must not reach the dialog, whose default button they would press.
void KNameSpaceList::keyPressEvent(QKeyEvent* event)
{
    // The embedded list passes on the arrow keys at its ends. They must not move through this list, because
    // Return would still open the place there.
    if (!hasFocus()) {
        event->ignore();
        return;
    }
    const int key = event->key();
    if (key != Qt::Key_Return && key != Qt::Key_Enter && key != Qt::Key_Space && key != Qt::Key_Select)
        QListWidget::keyPressEvent(event);
    else if (currentItem())
        choose(currentItem());
}

// If the mouse is released elsewhere, no place is chosen. Marks the chosen one again.
void KNameSpaceList::mouseReleaseEvent(QMouseEvent* event)
{
    QListWidget::mouseReleaseEvent(event);
    markChosen();
}

void KNameSpaceList::focusInEvent(QFocusEvent* event)
{
    markChosen();
    QListWidget::focusInEvent(event);
}

void KNameSpaceList::focusOutEvent(QFocusEvent* event)
{
    QListWidget::focusOutEvent(event);
    markChosen();
}

#include "moc_KNameSpaceList.cpp"
