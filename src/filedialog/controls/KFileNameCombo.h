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
    // Returns whether the field still holds what setNames() has put there.
    bool isHoldingNames() const { return !m_names.isEmpty() && text() == m_names; }

private:
    QString m_names;
};
