#pragma once

#include "platform/Export.h"
#include "ui/popups/MenuRow.h"

// The widget of a NuvoSubMenuAction, which draws the highlight.
class CORVANE_EXPORT NuvoSubMenuActionWidget : public MenuRow<NuvoSubMenuActionWidget, QWidget>
{
    Q_OBJECT

public:
    explicit NuvoSubMenuActionWidget(QWidget* parent);
    ~NuvoSubMenuActionWidget() override;

    void setRadius(int radius);
    // Sets the action that the widget represents.
    void setAction(QAction* action);
    QAction* action() const override;
    QSize sizeHint() const override;

public Q_SLOTS:
    void updateSubMenuVisibleFlag(bool visible);

Q_SIGNALS:
    void clicked();
    void sigMouseHover();
    void sigMouseLeave();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QPointer<QAction> m_action;
    int m_radius;
    bool m_isSubMenuVisible = false;
};
