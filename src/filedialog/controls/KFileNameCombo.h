#pragma once

#include "ui/editors/NuvoLineEditor.h"

#include <functional>

class QFileSystemModel;

// The file dialog's field for file names. Completes names in the folder that is shown.
class CORVANE_EXPORT KFileNameCombo : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit KFileNameCombo(int id, QWidget* parent = nullptr);

    // Completes names in the folder that `folder` returns. Doesn't suggest files in folders for which
    // isHidden returns true.
    void completeFrom(QFileSystemModel* files, std::function<QString()> folder,
                      std::function<bool(const QString& folder)> isHidden);
    // Shows one name as it is, and several in double quotes. If `names` is empty, the field is left
    // unchanged.
    void setNames(const QStringList& names);
    // Replaces the name if setNames() has set it and the text is unchanged.
    void renameFile(const QString& oldName, const QString& name);
    // Returns the names that setNames() has set, or none if the text has changed since.
    QStringList names() const { return text() == m_textOfNames ? m_names : QStringList(); }

Q_SIGNALS:
    // Emitted when the user clicks a suggested folder, whose name is then in the field.
    void folderClicked();
    // Emitted when the user has opened a suggested folder by Return, whose path is still in the field.
    void folderCompleted();

private:
    QStringList m_names;
    QString m_textOfNames;
};
