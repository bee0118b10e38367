/*
 * Searches only on request: Return and the glass icon both lead to search(), which emits the
 * trimmed text. The clear button appears with a requested search, not while the user types.
 * Pressing it empties the field and hides the button before cleared() is emitted, so receivers
 * find the field empty.
 */
#include "filedialog/controls/KSearchCtrl.h"

#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QAction>
#include <QKeyEvent>

namespace {

constexpr int LongestText = 100;

} // namespace

KSearchCtrl::KSearchCtrl(int id, QWidget* parent)
    : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Small)
{
    setObjectName(QString::number(id));
    setMaxLength(LongestText);
    setPlaceholderText(tr("Search"));
    setAccessibleName(tr("Search"));
    QAction* const glass =
        addAction(KDrawHelper::loadIcon("combobox_stroke_search"), QLineEdit::LeadingPosition);
    glass->setToolTip(tr("Search"));
    m_clear = addAction(KDrawHelper::loadIcon("dialogbox_close_s"), QLineEdit::TrailingPosition);
    m_clear->setToolTip(tr("Clear"));
    m_clear->setVisible(false);
    // The icons have margins of their own.
    const QMargins usual = contentsMargins();
    setContentsMargins(scaled(3), usual.top(), scaled(3), usual.bottom());
    connect(glass, &QAction::triggered, this, &KSearchCtrl::search);
    connect(this, &NuvoLineEditor::returnPressed, this, &KSearchCtrl::search);
    connect(m_clear, &QAction::triggered, this, [this] {
        clear();
        showClearButton(false);
        Q_EMIT cleared();
    });
}

void KSearchCtrl::search()
{
    const QString wanted = text().trimmed();
    // Spaces alone start no search. They don't end an earlier one either, since nothing is
    // emitted.
    if (wanted.isEmpty())
        return;
    showClearButton(true);
    Q_EMIT searchRequested(wanted);
}

bool KSearchCtrl::eventFilter(QObject* watched, QEvent* event)
{
    // Returning true keeps the Down key from the watched object, so that it has no second effect
    // there.
    if (event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Down) {
        Q_EMIT listWanted();
        return true;
    }
    return NuvoLineEditor::eventFilter(watched, event);
}

void KSearchCtrl::showClearButton(bool isShown)
{
    m_clear->setVisible(isShown);
}

#include "moc_KSearchCtrl.cpp"
