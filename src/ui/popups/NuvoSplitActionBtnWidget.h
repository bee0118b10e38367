#pragma once

#include "platform/Export.h"
#include "ui/popups/MenuRow.h"

class NuvoContentLabel;

// A part of a menu item that looks like an ordinary item, with the icon and text of its action.
class CORVANE_EXPORT NuvoSplitActionBtnWidget : public MenuRow<NuvoSplitActionBtnWidget, QWidget>
{
    Q_OBJECT

public:
    explicit NuvoSplitActionBtnWidget(QWidget* parent);
    ~NuvoSplitActionBtnWidget() override;

    // Creates the contents. Call only once.
    void buildContent(QAction* action, const QMargins& margins, const QSize& iconSize, int spacing);
    NuvoContentLabel* contentLabel() const;
    QAction* action() const override;
    // Sets the action whose icon and text are shown.
    void setAction(QAction* action);

    // Sets whether the text leaves space for an icon if the action has none.
    void setIconSpace(bool space);

    void setThemeClass(const QString& themeClass);
    void setRadius(int radius);
    // Sets whether the widget draws its highlight. Set false if its parent does.
    void setHighlightEnabled(bool enabled);
    void setFocusBorderEnabled(bool enabled);
    // Sets whether the highlight leaves the same margin at the menu's sides that ordinary items have.
    void setMarginEnabled(bool enabled);
    // Returns the key whose press is being handled, or -1.
    int keyInProgress() const;

    QSize sizeHint() const override;

Q_SIGNALS:
    void clicked();
    void sigMouseHover();
    void sigMouseLeave();

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

private:
    class Private;
    const std::unique_ptr<Private> d;
};
