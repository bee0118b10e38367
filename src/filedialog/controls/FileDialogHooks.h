#pragma once

#include <QObject>
#include <QVector>

class QWidget;

// Lets the keyboard reach the buttons above the files: Tab goes to the first enabled one, the arrow keys go
// to the others. Up and Down stay on the last button, which opens a menu.
class FileDialogHooks : public QObject
{
public:
    FileDialogHooks(const QVector<QWidget*>& tools, QObject* parent);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void updateStop();

    const QVector<QWidget*> m_tools;
};
