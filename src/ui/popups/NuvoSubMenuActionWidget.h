#pragma once

#include "platform/Export.h"
#include "ui/popups/MenuRow.h"

// The line of a menu's item that opens another menu. It draws the highlight.
class CORVANE_EXPORT NuvoSubMenuActionWidget : public MenuRow<QWidget>
{
    Q_OBJECT

public:
    explicit NuvoSubMenuActionWidget(QWidget* parent);
    ~NuvoSubMenuActionWidget() override;

    void setRadius(int radius);
    // What it stands for.
    void setAction(QAction* action);
    QAction* action() const override;
    void press() override;
    QSize sizeHint() const override;

public Q_SLOTS:
    void updateSubMenuVisibleFlag(bool visible);

Q_SIGNALS:
    void clicked();
    void sigMouseHover();
    void sigMouseLeave();

protected:
    void hoverEntered() override;
    void hoverLeft() override;
    void paintEvent(QPaintEvent* event) override;

private:
    QPointer<QAction> m_action;
    int m_radius;
    bool m_isSubMenuVisible = false;
};
