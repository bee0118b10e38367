#pragma once

#include "ui/popups/NuvoMenuActionBase.h"

class QHBoxLayout;

// An item of a menu with a row of icon buttons, as for choices that exclude each other. One that is alone
// shows its text too.
class CORVANE_EXPORT NuvoGroupMenuAction : public NuvoMenuActionBase
{
    Q_OBJECT

public:
    explicit NuvoGroupMenuAction(QWidget* parent);
    ~NuvoGroupMenuAction() override;

    // Once. The buttons stand at the left, or with any other alignment at the right.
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
