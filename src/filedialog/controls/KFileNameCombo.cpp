#include "filedialog/controls/KFileNameCombo.h"

#include "filedialog/NameCompleter.h"

KFileNameCombo::KFileNameCombo(int id, QWidget* parent)
    : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Large)
{
    setObjectName(QString::number(id));
}

void KFileNameCombo::completeFrom(QFileSystemModel* files, std::function<QString()> folder)
{
    // It may have asked for this by opening a folder.
    if (completer())
        completer()->deleteLater();
    auto* const completer = new NameCompleter(files, folder, this);
    setCompleter(completer);
    // Return opens a folder from the list before the completer writes its path. The next name begins there.
    connect(
        completer, QOverload<const QString&>::of(&QCompleter::activated), this,
        [this, folder = std::move(folder)](const QString& path) {
            if (text() == path && path == folder())
                clear();
        },
        Qt::QueuedConnection);
}

void KFileNameCombo::setNames(const QStringList& names)
{
    if (names.isEmpty())
        return;
    m_names = names;
    m_textOfNames = names.size() == 1 ? names.first() : '"' + names.join("\" \"") + '"';
    setText(m_textOfNames);
}

void KFileNameCombo::renameFile(const QString& oldName, const QString& name)
{
    QStringList shown = names();
    const int index = shown.indexOf(oldName);
    if (index < 0)
        return;
    shown[index] = name;
    setNames(shown);
}

#include "moc_KFileNameCombo.cpp"
