#pragma once

#include "ui/editors/NuvoLineEditor.h"

// The field of an address bar in which the user types a path. It can hide a prefix that is meaningless to
// users.
class CORVANE_EXPORT NuvoLocNavigationEditor : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit NuvoLocNavigationEditor(QWidget* parent = nullptr);
    ~NuvoLocNavigationEditor() override;

    void setPath(const QString& path);
    // Returns whether the text has been changed since setPath().
    bool isPathChanged() const;
    // Sets a prefix that is hidden in paths.
    void setHiddenPrefix(const QString& prefix);
    // Sets a prefix. For paths that begin with it, only the last name is shown.
    void setFileNamePrefix(const QString& prefix);

Q_SIGNALS:
    // Emitted when the user presses Escape or moves the focus elsewhere.
    void closeRequested();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QString shownPath(const QString& path) const;

    QString m_hiddenPrefix;
    QString m_fileNamePrefix;
    QString m_shownPath;
};
