#pragma once

#include <QObject>
#include <QVector>

class QWidget;

// The keyboard's way through the buttons above the files: Tab reaches only the first that can be pressed, the
// arrow keys lead to the others. The last one opens a menu: Up and Down don't lead away from it.
class FileDialogHooks : public QObject
{
public:
    FileDialogHooks(const QVector<QWidget*>& tools, QObject* parent);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void updateStop();

    const QVector<QWidget*> m_tools;
};
