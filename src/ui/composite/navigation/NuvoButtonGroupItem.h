#pragma once

#include "ui/controls/NuvoButton.h"

// A button in a NuvoButtonGroup. Either its text or its icon can be hidden. In the split style, the arrow is
// a button of its own that opens the menu, and a click elsewhere selects the item.
class CORVANE_EXPORT NuvoButtonGroupItem : public NuvoButton
{
    Q_OBJECT
    Q_PROPERTY(bool textVisible READ isTextVisible WRITE setTextVisible)
    Q_PROPERTY(bool iconVisible READ isIconVisible WRITE setIconVisible)

public:
    explicit NuvoButtonGroupItem(QWidget* parent = nullptr);
    ~NuvoButtonGroupItem() override;

    bool isTextVisible() const;
    void setTextVisible(bool visible);
    bool isIconVisible() const;
    void setIconVisible(bool visible);
    // Returns whether an item has its own text colour while it is selected. Only for items without a theme
    // class.
    bool textHighlightSelectFlag() const;
    void setTextHighlightSelectFlag(bool highlight);
    bool usingSplittedStyle() const;
    void setUseSplittedStyle(bool split);

    virtual QString text() const;
    virtual void setText(const QString& text);
    QSize sizeHint() const override;

Q_SIGNALS:
    // Emitted before the menu opens.
    void arrowSymbolButtonClicked();

protected:
    enum SubControl { Icon = 1, Text, ArrowSymbol };
    // Returns the visible rectangle of a part, or a null one if the part is hidden.
    QRect subControlRect(int subControl) const;
    bool isArrowSymbolHovered() const;
    bool isArrowSymbolPressed() const;
    // Returns whether the text is bold while the item is checked. The item always has enough space for bold
    // text.
    virtual bool isBoldWhenChecked() const;
    // Returns whether the margins depend on what the item shows.
    bool hasAutomaticMargins() const;

    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
    void drawText(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
    void drawArrow(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
    void drawDownArrowIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect,
                           const QIcon& icon) const override;
    QPoint actualMenuPosition(const QPoint& position) const override;
    void updateContentsMargins() override;

    bool hitButton(const QPoint& position) const override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;

protected Q_SLOTS:
    void onMenuBtnPressed() override;

private:
    void setArrowHovered(bool hovered);
    void clickArrow();

    class Private;
    const std::unique_ptr<Private> d;
};
