#pragma once

#include "platform/Export.h"
#include "ui/popups/MenuRow.h"

class NuvoContentLabel;

// A part of a menu's item that looks like an ordinary item, with the icon and the text of its action.
class CORVANE_EXPORT NuvoSplitActionBtnWidget : public MenuRow<QWidget>
{
    Q_OBJECT

public:
    explicit NuvoSplitActionBtnWidget(QWidget* parent);
    ~NuvoSplitActionBtnWidget() override;

    // Fills the widget; once.
    void buildContent(QAction* action, const QMargins& margins, const QSize& iconSize, int spacing);
    NuvoContentLabel* contentLabel() const;
    QAction* action() const override;
    // Shows the icon and the text of this action.
    void setAction(QAction* action);

    // Whether the text leaves room for an icon that the action doesn't have.
    void setIconSpace(bool space);

    void setThemeClass(const QString& themeClass);
    void setRadius(int radius);
    // Off where the widget around it draws the highlight.
    void setHighlightEnabled(bool enabled);
    void setFocusBorderEnabled(bool enabled);
    // The highlight keeps the items' distance from the menu's sides.
    void setMarginEnabled(bool enabled);
    // The key whose press is being handled, or -1.
    int keyInProgress() const;

    void press() override;
    QSize sizeHint() const override;

Q_SIGNALS:
    void clicked();
    void sigMouseHover();
    void sigMouseLeave();

protected:
    void hoverEntered() override;
    void hoverLeft() override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
