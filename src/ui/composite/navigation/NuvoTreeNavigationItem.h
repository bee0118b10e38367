#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

class NuvoTreeNavigation;

// A row of a NuvoTreeNavigation with a mark that opens its branch, an icon, a text, a tip text and a button.
// The branch is below the row.
class CORVANE_EXPORT NuvoTreeNavigationItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    NuvoTreeNavigationItem(QWidget* parent, int level);
    ~NuvoTreeNavigationItem() override;

    int level() const;
    QString text() const override;
    void setText(const QString& text) override;
    QString tipText() const;
    void setTipText(const QString& text);
    QIcon prefixIcon() const;
    void setPrefixIcon(const QIcon& icon);
    // Returns the button's icon. Without one, there is no button.
    QIcon suffixIcon() const;
    void setSuffixIcon(const QIcon& icon);
    bool isBranchIconVisible() const;
    void setBranchIconVisible(bool visible);

    // Returns the navigation in the branch, which is created when it is first needed.
    NuvoTreeNavigation* subNavigation();
    bool expandable() const;
    bool expanded() const;
    void expand();
    void collapse();

    QSize sizeHint() const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;

protected:
    bool event(QEvent* event) override;
    bool hitButton(const QPoint& position) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void changeEvent(QEvent* event) override;
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void draw(const KStyleOptionLiteButton* option, QPainter* painter) const override;
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
    void updateContentsMargins() override;

private Q_SLOTS:
    void onClicked();

private:
    void setExpanded(bool expanded);
    void setHovered(bool isRowHovered, bool isBranchHovered);
    bool hitBranch(const QPoint& position) const;
    void showState();

    friend class AccessibleTreeNavigationItem;
    class Private;
    const std::unique_ptr<Private> d;
};
