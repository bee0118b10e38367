#include "filedialog/controls/KFileNameCombo.h"

#include "filedialog/NameCompleter.h"

KFileNameCombo::KFileNameCombo(int id, QWidget* parent)
    : NuvoLineEditor(parent, true, NuvoThemeSupports::ST_Large)
{
    setObjectName(QString::number(id));
}

void KFileNameCombo::completeFrom(QFileSystemModel* files, std::function<QString()> folder)
{
    setCompleter(new NameCompleter(files, std::move(folder), this));
}

void KFileNameCombo::setNames(const QStringList& names)
{
    if (names.isEmpty())
        return;
    m_names = names.size() == 1 ? names.first() : '"' + names.join("\" \"") + '"';
    setText(m_names);
}

#include "moc_KFileNameCombo.cpp"
