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
    // One as it is, several in double quotes.
    void setNames(const QStringList& names);
};
