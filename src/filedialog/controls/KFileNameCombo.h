#pragma once

#include "ui/editors/NuvoLineEditor.h"

#include <functional>

class QFileSystemModel;

// The field for the names of files, which completes them in the folder that the dialog shows.
class CORVANE_EXPORT KFileNameCombo : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit KFileNameCombo(int id, QWidget* parent = nullptr);

    void completeFrom(QFileSystemModel* files, std::function<QString()> folder);
    // Shows a single name as it is, and several in double quotes. No names leave the field unchanged.
    void setNames(const QStringList& names);
    // Replaces the name if setNames() has put it there and the text is unchanged.
    void renameFile(const QString& oldName, const QString& name);
    // Returns the names that setNames() has put there, or none if the text has changed since.
    QStringList names() const { return text() == m_textOfNames ? m_names : QStringList(); }

private:
    QStringList m_names;
    QString m_textOfNames;
};
