#pragma once

#include "ui/controls/NuvoButton.h"

// A button of a group. Its text and its icon can each be hidden, but not both. In the split style the arrow
// beside the text is a button of its own, which opens the menu; elsewhere a click chooses the item.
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
    // Without a theme class, chosen text has a colour of its own.
    bool textHighlightSelectFlag() const;
    void setTextHighlightSelectFlag(bool highlight);
    bool usingSplittedStyle() const;
    void setUseSplittedStyle(bool split);

    virtual QString text() const;
    virtual void setText(const QString& text);
    QSize sizeHint() const override;

Q_SIGNALS:
    // The menu opens after this.
    void arrowSymbolButtonClicked();

protected:
    enum SubControl { Icon = 1, Text, ArrowSymbol };
    // Where the part is drawn; null for one that isn't.
    QRect subControlRect(int subControl) const;
    bool isArrowSymbolHovered() const;
    bool isArrowSymbolPressed() const;
    // Its place is kept while the item isn't checked.
    virtual bool isBoldWhenChecked() const;
    // Whether the margins follow what the item shows.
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
