#pragma once

#include "platform/Export.h"

#include <QWidgetAction>

// A menu item that can't be chosen. While the mouse is over it, no other item is highlighted.
class CORVANE_EXPORT NuvoStaticMenuAction : public QWidgetAction
{
    Q_OBJECT

public:
    explicit NuvoStaticMenuAction(QWidget* parent);
    ~NuvoStaticMenuAction() override;

Q_SIGNALS:
    void sigMouseHover();
    void sigMouseLeave();

protected:
    // Sets the item's widget. With keepEnabled, the widget doesn't look disabled.
    void setDefaultWidget(QWidget* widget, bool keepEnabled);
    bool eventFilter(QObject* watched, QEvent* event) override;
};
