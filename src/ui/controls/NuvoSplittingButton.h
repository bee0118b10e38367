#pragma once

#include "ui/controls/NuvoButton.h"
#include "ui/draw/style/INuvoSubControlSupport.h"

// A push button whose arrow is a button of its own, which opens the menu. Without an arrow, or with the icon
// above the text, it is a plain button.
class CORVANE_EXPORT NuvoSplittingButton : public NuvoButton, public INuvoSubControlSupport
{
    Q_OBJECT
    Q_PROPERTY(MenuTriggerPolicy menuTriggerPolicy READ menuTriggerPolicy WRITE setMenuTriggerPolicy)

public:
    enum SubControl { Content = 1, Arrow = 2 };
    Q_ENUM(SubControl)
    // The parts that open the menu.
    enum MenuTriggerPolicyFlag {
        MTP_None = 0,
        MTP_Content = Content,
        MTP_Arrow = Arrow,
        MTP_All = MTP_Content | MTP_Arrow,
    };
    Q_DECLARE_FLAGS(MenuTriggerPolicy, MenuTriggerPolicyFlag)
    Q_FLAG(MenuTriggerPolicy)

    explicit NuvoSplittingButton(QWidget* parent = nullptr,
                                 NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    explicit NuvoSplittingButton(const QString& text, QWidget* parent = nullptr,
                                 NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    NuvoSplittingButton(const QIcon& icon, const QString& text, QWidget* parent = nullptr,
                        NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoSplittingButton() override;

    MenuTriggerPolicy menuTriggerPolicy() const;
    void setMenuTriggerPolicy(const MenuTriggerPolicy& policy);

    QList<int> subControls() const override;
    QRect subControlRect(int subControl) const override;
    QMargins subControlContentsMargins(int subControl) const override;
    // Returns the part that the keyboard presses, or 0.
    int focusedSubControl() const;
    // Clicks the part, as click() clicks the whole button.
    void clickSubControl(int subControl);

    ArrowPosition arrowPosition() const override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

Q_SIGNALS:
    // Emitted when a part is pressed. If a press doesn't concern a single part, such as that of click(),
    // subControl is Content.
    void subControlPressed(int subControl);
    void subControlReleased(int subControl);
    void subControlClicked(int subControl);

protected:
    void draw(const KStyleOptionLiteButton* option, QPainter* painter) const override;
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
    void drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const override;
    void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
    void drawArrow(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void getRect(const KStyleOptionLiteButton& option, QRect& iconRect, QRect& textRect,
                 QRect& backgroundRect, QRect& arrowRect) const override;
    void updateContentsMargins() override;

    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    bool focusNextPrevChild(bool next) override;

protected Q_SLOTS:
    void onMenuBtnPressed() override;
    void resetHoveredSubControl();
    void resetPressedSubControl(bool clearOrigin = false);

private:
    bool isSplit() const;
    int subControlAt(const QPoint& position) const;
    int activeSubControl(const KStyleOptionLiteButton& option) const;
    // The button's parts from left to right.
    struct Parts
    {
        QRect content, separator, arrow;
        QMargins contentMargins, arrowMargins;
    };
    Parts parts() const;
    QRect visible(const QRect& part) const;
    QMargins marginsBetween() const;
    KStyleOptionLiteButton optionOfPart(int subControl, const KStyleOptionLiteButton& option) const;
    void drawSeparator(QPainter* painter, const KStyleOptionLiteButton& option) const;
    void change(int& part, int subControl);
    static void tellScreenReaders();
    void tellFocusedSubControl();

    class Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoSplittingButton::MenuTriggerPolicy)
