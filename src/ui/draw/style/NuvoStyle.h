#pragma once

#include "platform/Export.h"
#include "ui/draw/Scaling.h"

#include <QProxyStyle>

class KStyleOptionLiteButton;
class KStyleOptionLiteSeprarator;
class KStyleOptionScrollWidgetArrow;
class NuvoStyleOptionShadowBorder;
class NuvoStyleOptionShadowLine;
class QGradient;
class QRadialGradient;
class QStyleOptionMenuItem;
class QStyleOptionProgressBar;

// The application style of the toolkit. The toolkit's widgets draw themselves through it, so that another
// style can replace them. Qt's own widgets are drawn in the same look. The style also defines the sizes of
// all widgets, in design pixels, which are scaled and truncated.
class CORVANE_EXPORT NuvoStyle : public QProxyStyle, public Scaling
{
    Q_OBJECT

public:
    explicit NuvoStyle(QStyle* baseStyle = nullptr);
    ~NuvoStyle() override;

    // An element of the toolkit's own widgets. Each element only accepts its own type of option.
    static constexpr ControlElement CE_NuvoButton = ControlElement(CE_CustomBase + 2);
    static constexpr ControlElement CE_ScrollWidgetArrow = ControlElement(CE_CustomBase + 3);
    static constexpr ControlElement CE_NuvoSperatorWidget = ControlElement(CE_CustomBase + 4);
    static constexpr PrimitiveElement PE_KShadowBorder = PrimitiveElement(PE_CustomBase + 2);
    static constexpr PrimitiveElement PE_KShadowLine = PrimitiveElement(PE_CustomBase + 3);
    static constexpr ContentsType CT_MenuIconButton = ContentsType(CT_CustomBase + 2);

    // Whether disabled text is plain grey. The platform's style decides.
    static constexpr StyleHint SH_GrayDisabledText = StyleHint(SH_CustomBase + 2);
    static constexpr StyleHint SH_MenuBased = StyleHint(SH_CustomBase + 3);
    static constexpr StyleHint SH_CheckMorph = StyleHint(SH_CustomBase + 4);
    static constexpr StyleHint SH_HoverAttribute = StyleHint(SH_CustomBase + 5);

    static constexpr PixelMetric PM_DefaultSpacing = PixelMetric(PM_CustomBase + 2);
    static constexpr PixelMetric PM_DefaultButtonSpacing = PixelMetric(PM_CustomBase + 3);
    static constexpr PixelMetric PM_TextButtonMinWidth = PixelMetric(PM_CustomBase + 4);
    static constexpr PixelMetric PM_DefaultBorderRadius = PixelMetric(PM_CustomBase + 6);
    static constexpr PixelMetric PM_DefaultButtonBorderRadius = PixelMetric(PM_CustomBase + 7);
    static constexpr PixelMetric PM_DefaultButtonFontPixelSize = PixelMetric(PM_CustomBase + 8);
    static constexpr PixelMetric PM_MenuPanelBorderRadius = PixelMetric(PM_CustomBase + 9);
    static constexpr PixelMetric PM_EditorBorderRadius = PixelMetric(PM_CustomBase + 12);
    static constexpr PixelMetric PM_SpinEditorBorderRadius = PixelMetric(PM_CustomBase + 13);
    static constexpr PixelMetric PM_SpinEditorSymbolBtnSpacing = PixelMetric(PM_CustomBase + 14);
    static constexpr PixelMetric PM_SpinEditorInnerEditHeight = PixelMetric(PM_CustomBase + 15);
    static constexpr PixelMetric PM_ComboBoxBorderRadius = PixelMetric(PM_CustomBase + 16);
    static constexpr PixelMetric PM_SliderGrooveThickness = PixelMetric(PM_CustomBase + 17);
    static constexpr PixelMetric PM_DefaultTextHeight = PixelMetric(PM_CustomBase + 18);
    static constexpr PixelMetric PM_ProgressRingRadius = PixelMetric(PM_CustomBase + 19);
    static constexpr PixelMetric PM_ProgressRingBorderWidth = PixelMetric(PM_CustomBase + 20);
    static constexpr PixelMetric PM_ProgressBarThickness = PixelMetric(PM_CustomBase + 21);
    static constexpr PixelMetric PM_ProgressBarMinimumLength = PixelMetric(PM_CustomBase + 22);
    static constexpr PixelMetric PM_MenuIconWidth = PixelMetric(PM_CustomBase + 23);
    static constexpr PixelMetric PM_MenuShortcutSpacing = PixelMetric(PM_CustomBase + 24);
    static constexpr PixelMetric PM_MenuTextOffset = PixelMetric(PM_CustomBase + 26);
    static constexpr PixelMetric PM_MenuTitleHeight = PixelMetric(PM_CustomBase + 27);
    static constexpr PixelMetric PM_ContentLabelSpacing = PixelMetric(PM_CustomBase + 29);
    static constexpr PixelMetric PM_MenuFocusRingWidth = PixelMetric(PM_CustomBase + 37);
    static constexpr PixelMetric PM_MenuItemVMargin = PixelMetric(PM_CustomBase + 38);
    static constexpr PixelMetric PM_MenuItemHPadding = PixelMetric(PM_CustomBase + 39);
    static constexpr PixelMetric PM_MenuSeparatorIndent = PixelMetric(PM_CustomBase + 40);
    static constexpr PixelMetric PM_ComboBoxSpacing = PixelMetric(PM_CustomBase + 41);
    static constexpr PixelMetric PM_FocusBorderWidth = PixelMetric(PM_CustomBase + 42);
    static constexpr PixelMetric PM_TreeIndicatorBranchMargin = PixelMetric(PM_CustomBase + 44);
    static constexpr PixelMetric PM_TreeItemSpacing = PixelMetric(PM_CustomBase + 45);

    enum KMargnsMetric {
        DefaultButton = 2,
        DefaultComboBox,
        DefaultSpinBox,
        DefaultCheckBox,
        DefaultRadioButton,
        DefaultSwitch,
        LineEditorContent,
        LineEditorInnerEditorContent,
        WidgetContainerWindow = 11,
        ContentMsgBar,
        ContentMsgBarButton,
        MenuPanel,
        MenuItem,
        MenuActionWidget,
        TextEditor,
        TagWidget,
        TagSelectorEditor,
        TagSelectorTag,
        ButtonGroupItem,
        SplittingButtonArrow,
        SplittingButtonContent,
        TreeItem,
    };

    enum KSizeMetric {
        IconSize = 2,
        ArrowAreaSize,
        SpinEditorSymbolBtnSize,
        SpinEditorSymbolBtnIconSize,
        LineEditorClearButtonSize,
        LineEditorClearButtonIconSize,
        SliderHandleSize,
        DialogButtonSize,
        ResizingIndicatorSize,
        TagWidgetCloseButtonSize,
        TagWidgetCloseButtonIconSize,
        SplittingButtonSeparatorSize,
        TreeItemSuffixButtonSize,
        TreeItemElementSize,
        TreeItemButtonSize,
    };

    virtual void setStyleToApp();

    void polish(QWidget* widget) override;
    using QProxyStyle::polish;
    void drawItemText(QPainter* painter, const QRect& rect, int flags, const QPalette& palette, bool enabled,
                      const QString& text, QPalette::ColorRole textRole = QPalette::NoRole) const override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget = nullptr) const override;
    void drawControl(ControlElement element, const QStyleOption* option, QPainter* painter,
                     const QWidget* widget = nullptr) const override;
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option, QPainter* painter,
                            const QWidget* widget = nullptr) const override;
    QRect subElementRect(SubElement element, const QStyleOption* option,
                         const QWidget* widget = nullptr) const override;
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex* option, SubControl subControl,
                         const QWidget* widget = nullptr) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contentsSize,
                           const QWidget* widget = nullptr) const override;
    int styleHint(StyleHint hint, const QStyleOption* option = nullptr, const QWidget* widget = nullptr,
                  QStyleHintReturn* returnData = nullptr) const override;
    QIcon standardIcon(StandardPixmap which, const QStyleOption* option = nullptr,
                       const QWidget* widget = nullptr) const override;

    // Returns a size in pixels. Most depend on the type of the option and on State_Small in it.
    int pixelMetric(PixelMetric metric, const QStyleOption* option = nullptr,
                    const QWidget* widget = nullptr) const override;
    QMargins marginsMetric(KMargnsMetric metric, const QStyleOption* option = nullptr,
                           const QWidget* widget = nullptr) const;
    QSize sizeMetric(KSizeMetric metric, const QStyleOption* option = nullptr,
                     const QWidget* widget = nullptr) const;

    // Returns a suffix that makes a menu item look dangerous. Append it to the item's text.
    static QString styleFlagSuffix_Critical();
    // Returns a suffix that adds a red dot to a menu item. Append it to the item's text.
    static QString styleFlagSuffix_RedPoint();

    enum ShadowSide { ShadowAtLeft, ShadowAtTop, ShadowAtRight, ShadowAtBottom };
    // Draws one side of a window's soft shadow. `edge` defines its colours from the window outwards. Over
    // `blend` pixels at each end, they are blended with those of the corner.
    static void drawShadowBorder(QPainter* painter, const QGradient& edge, const QGradient& startCorner,
                                 const QGradient& endCorner, double opacity, bool drawInnerLine,
                                 const QRect& rect, int blend, int side);
    // Returns the nearest radius at which the rings of a shadow look even.
    static int adjustedQtRingShadowRadius(int radius, bool withBorder);

    // Returns margins that centre text in a line. The height of text and margins is always even.
    static QMargins calcTextMargins(int textHeight, int lineHeight, bool scale);
    static void calcTextMargins(int textHeight, int lineHeight, int& top, int& bottom, bool scale);

    // Turns a widget into a translucent popup without a frame. Negative values stand for the defaults.
    static void stylizePopup(QWidget* popup, const QStyle* style, bool shadow = false, int blurRadius = -1,
                             int alpha = -1, int windowFlags = -1, const QPoint& offset = QPoint());

    // Returns whether this is a foldable computer. This isn't supported.
    static bool cocoaStyliaztion();

protected:
    virtual void drawControl_Splitter(const QStyleOption* option, QPainter* painter,
                                      const QWidget* widget) const;
    virtual void drawControl_MenuItem(const QStyleOptionMenuItem* option, QPainter* painter,
                                      const QWidget* widget) const;
    virtual void drawPrimitive_MenuPanel(const QStyleOption* option, QPainter* painter,
                                         const QWidget* widget) const;
    virtual void drawPrimitive_KShadowBorder(const NuvoStyleOptionShadowBorder* option, QPainter* painter,
                                             const QWidget* widget) const;
    virtual void drawPrimitive_KShadowLine(const NuvoStyleOptionShadowLine* option, QPainter* painter,
                                           const QWidget* widget) const;
    virtual void drawPrimitive_NuvoTreeIndicatorBranch(const QStyleOption* option, QPainter* painter,
                                                       const QWidget* widget) const;
    virtual void drawControl_NuvoButton(const KStyleOptionLiteButton* option, QPainter* painter,
                                        const QWidget* widget) const;
    virtual void drawControl_KScrollWidgetArrow(const KStyleOptionScrollWidgetArrow* option,
                                                QPainter* painter, const QWidget* widget) const;
    virtual void drawControl_NuvoSperatorWidget(const KStyleOptionLiteSeprarator* option, QPainter* painter,
                                                const QWidget* widget) const;
    virtual void drawControl_ProgressBar(const QStyleOptionProgressBar* option, QPainter* painter,
                                         const QWidget* widget) const;
    virtual void drawControl_ProgressBarGroove(const QStyleOptionProgressBar* option, QPainter* painter,
                                               const QWidget* widget) const;
    virtual void drawControl_ProgressBarContents(const QStyleOptionProgressBar* option, QPainter* painter,
                                                 const QWidget* widget) const;

    // Paints a window's soft shadow in the look of the option: lines along the sides and a gradient in each
    // corner, or rounded rectangles inside each other with an optional border around the window.
    void _drawShadowBorder(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const;
    void _drawShadowBorderNormalStyle(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const;
    void _drawShadowBorderRingStyle(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const;
    void _drawShadowCorner(QPainter* painter, const QRect& square, QRadialGradient gradient,
                           double opacity) const;
    // Creates the option's small image of the shadow, unless it exists. Returns false if the existing image
    // is out of date.
    bool _ensureShadowBorderCache(const NuvoStyleOptionShadowBorder* option) const;
    void _drawShadowBorderCache(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const;
    // Returns the gradient's colour at `position`. Only the alpha is interpolated.
    static QColor _getColorFromGradient(const QGradient& gradient, double position);
};
