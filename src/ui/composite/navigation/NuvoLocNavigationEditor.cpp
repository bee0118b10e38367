/*
 * Shows a path in shortened form and asks to be closed when the user is done. setPath() remembers
 * the text it shows, with which isPathChanged() later compares the field.
 */
#include "ui/composite/navigation/NuvoLocNavigationEditor.h"

#include <QKeyEvent>
#include <QLineEdit>

NuvoLocNavigationEditor::NuvoLocNavigationEditor(QWidget* parent)
    : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Large)
{}

NuvoLocNavigationEditor::~NuvoLocNavigationEditor() = default;

void NuvoLocNavigationEditor::setHiddenPrefix(const QString& prefix)
{
    m_hiddenPrefix = prefix;
}

void NuvoLocNavigationEditor::setFileNamePrefix(const QString& prefix)
{
    m_fileNamePrefix = prefix;
}

QString NuvoLocNavigationEditor::shownPath(const QString& path) const
{
    // The hidden prefix is tried first. With "/mnt/data" hidden, "/mnt/data/docs" becomes "docs":
    // one separator after the prefix goes too.
    if (!m_hiddenPrefix.isEmpty() && path.startsWith(m_hiddenPrefix)) {
        const QString rest = path.mid(m_hiddenPrefix.size());
        return rest.startsWith('/') || rest.startsWith('\\') ? rest.mid(1) : rest;
    }
    if (!m_fileNamePrefix.isEmpty() && path.startsWith(m_fileNamePrefix))
        return path.mid(qMax(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1);
    return path;
}

void NuvoLocNavigationEditor::setPath(const QString& path)
{
    // The prefixes are applied here only, so they must be set before the path.
    m_shownPath = shownPath(path);
    setText(m_shownPath);
}

bool NuvoLocNavigationEditor::isPathChanged() const
{
    // Compares with the shortened text, so typing something and undoing it counts as unchanged.
    return text() != m_shownPath;
}

bool NuvoLocNavigationEditor::eventFilter(QObject* watched, QEvent* event)
{
    const bool isInField = watched == innerEdit();
    if (isInField && event->type() == QEvent::KeyPress &&
        static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape) {
        // Escape is consumed and does not reach the base class.
        Q_EMIT closeRequested();
        return true;
    }
    // The base class handles the loss of focus before closing is requested.
    const bool handled = NuvoLineEditor::eventFilter(watched, event);
    if (isInField && event->type() == QEvent::FocusOut) {
        // Ignore that the field's own menu or another window gets the focus.
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        if (reason != Qt::PopupFocusReason && reason != Qt::ActiveWindowFocusReason)
            Q_EMIT closeRequested();
    }
    return handled;
}

#include "moc_NuvoLocNavigationEditor.cpp"
