#pragma once

#include "ui/popups/NuvoMenuActionBase.h"

class QHBoxLayout;

// A menu item with a row of icon buttons, for example for choices that exclude each other. A single button
// also shows its text.
class CORVANE_EXPORT NuvoGroupMenuAction : public NuvoMenuActionBase
{
    Q_OBJECT

public:
    explicit NuvoGroupMenuAction(QWidget* parent);
    ~NuvoGroupMenuAction() override;

    // Creates the buttons. Call only once. With Qt::AlignLeft they are on the left, with any other alignment
    // on the right.
    void addGroupActions(const QList<QAction*>& actions, Qt::AlignmentFlag alignment);

    void resetActionIconBtnState() override;

protected:
    void resetActionBtnActiveState(QWidget* button, bool active) override;
    void syncActionBtnStatus(QWidget* button, const QAction* action) override;
    void updateVisibilityState(const QAction* action) override;
    int rewindNextForInvalidActiveAction(int index, bool forward) override;

private:
    QHBoxLayout* m_row = nullptr;
};
