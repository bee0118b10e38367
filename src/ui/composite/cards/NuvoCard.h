#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"

class QBoxLayout;

// A panel with a shadow that the user can click as a whole. Add its contents to mainLayout().
class CORVANE_EXPORT NuvoCard : public NuvoWidget, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(CardType cardType READ cardType)

public:
    enum CardType { CT_Blank, CT_Image, CT_File };
    Q_ENUM(CardType)

    explicit NuvoCard(QWidget* parent = nullptr);
    explicit NuvoCard(CardType type, QWidget* parent = nullptr);
    ~NuvoCard() override;

    CardType cardType() const;
    QBoxLayout* mainLayout();

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    // Returns the card without its shadow.
    QRect styledAdjustedFocusRect(const QRect& rect) override;

Q_SIGNALS:
    void clicked();
    void pressed();
    void released();

protected:
    // Returns the layout, which is created when it is first needed.
    virtual QBoxLayout* ensureMainLayout();
    // Returns whether the position is on the card, not on its shadow.
    virtual bool hitTest(const QPoint& position) const;

    void initStyleOption(KStyleOptionLiteWidget& option) const override;
    void drawShadow(const KStyleOptionLiteWidget* option, QPainter* painter) const override;
    QMargins shadowMargins() const override;

    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

protected Q_SLOTS:
    virtual void onThemeClassChanged();

private:
    friend class AccessibleCard;
    void setHovered(bool hovered);
    void press();
    void release(bool isClick);

    class Private;
    const std::unique_ptr<Private> d;
};
