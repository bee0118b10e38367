#pragma once

#include "ui/editors/NuvoLineEditor.h"

// The field of an address bar in which a path is typed. A beginning that means nothing to people can be left
// out.
class CORVANE_EXPORT NuvoLocNavigationEditor : public NuvoLineEditor
{
    Q_OBJECT

public:
    explicit NuvoLocNavigationEditor(QWidget* parent = nullptr);
    ~NuvoLocNavigationEditor() override;

    void setPath(const QString& path);
    // Whether something else was typed since.
    bool isPathChanged() const;
    // Left out of paths that begin with it.
    void setHiddenPrefix(const QString& prefix);
    // Of paths that begin with it only the last name is shown.
    void setFileNamePrefix(const QString& prefix);

Q_SIGNALS:
    // Escape was pressed, or the focus went elsewhere.
    void closeRequested();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QString shownPath(const QString& path) const;

    QString m_hiddenPrefix;
    QString m_fileNamePrefix;
    QString m_shownPath;
};
