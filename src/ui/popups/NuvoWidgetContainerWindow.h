#pragma once

#include "ui/controls/NuvoWidgetBase.h"
#include "ui/draw/VuviZiDelayInit.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QIcon>

#include <memory>

class KStyleOptionLiteWidget;
class NuvoCloseButton;
class NuvoContentLabel;
class QBoxLayout;

namespace KDrawHelper {
struct KDrawBackGroundExArgs;
}

// The base of popups, toasts and message bars. It paints a panel and its shadow inside its own rectangle. The
// content is the caller's widget, or an icon and a text. Buttons are in the panel's upper right corner. It
// can also be a child widget.
class CORVANE_EXPORT NuvoWidgetContainerWindow : public VuviZiDelayInit<ThemedWidget<NuvoWidgetBase>>,
                                                 public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(QIcon icon READ defaultIcon WRITE setDefaultIcon)
    Q_PROPERTY(QSize iconSize READ defaultIconSize WRITE setDefaultIconSize)
    Q_PROPERTY(bool wordWrap READ wordWrap WRITE setWordWrap)
    Q_PROPERTY(QString text READ defaultText WRITE setDefaultText)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int iconTextSpacing READ iconTextSpacing WRITE setIconTextSpacing)
    Q_PROPERTY(bool contentShrinkable READ defaultContentShrinkable WRITE setDefaultContentShrinkable)
    Q_PROPERTY(bool closeButtonVisible READ defaultCloseBtnVisible WRITE setDefaultCloseBtnVisible)
    Q_PROPERTY(double windowOpacity READ windowOpacity WRITE setWindowOpacity)
    Q_PROPERTY(QPoint anchorOffset READ anchorOffset WRITE setAnchorOffset)
    Q_PROPERTY(double painterOpacity READ painterOpacity WRITE setPainterOpacity)

public:
    ~NuvoWidgetContainerWindow() override;

    // Sets the content. The previous one is hidden and remains a child.
    void setContentWidget(QWidget* widget);
    QWidget* contentWidget() const;

    // Returns the text that is shown if no content widget is set.
    virtual QString defaultText() const;
    virtual void setDefaultText(const QString& text);
    QIcon defaultIcon() const;
    void setDefaultIcon(const QIcon& icon);
    QSize defaultIconSize() const;
    void setDefaultIconSize(const QSize& size);
    // Returns the width in which the text wraps.
    int defaultTextAreaWidth() const;
    void setDefaultTextAreaWidth(int width);
    int iconTextSpacing() const;
    void setIconTextSpacing(int spacing);
    bool wordWrap() const;
    void setWordWrap(bool wrap);
    bool defaultContentShrinkable() const;
    void setDefaultContentShrinkable(bool shrinkable);

    bool defaultCloseBtnVisible() const;
    void setDefaultCloseBtnVisible(bool visible);

    int spacing() const;
    void setSpacing(int spacing);
    int borderRadius() const;
    void setBorderRadius(int radius);
    // Returns the shadow's thickness. Set -1 for the theme's thickness, and 0 for no shadow.
    int shadowThickness() const;
    void setShadowThickness(int thickness);
    bool hasShadow() const;

    // Returns how far the window is moved away from its usual place at the anchor.
    QPoint anchorOffset() const;
    void setAnchorOffset(const QPoint& offset);
    bool isAnchorEnabled() const;
    bool isAnchorVisible() const;
    // Returns the widget whose window this one stays above.
    QWidget* immutableRelatedWindow() const;
    void setImmutableRelatedWindow(QWidget* widget);

    // Returns the opacity. Works for child widgets, too.
    double windowOpacity() const;
    void setWindowOpacity(double opacity);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    // Returns the name of the property to animate for fading: the opacity of the window or, for a child
    // widget, that of its painting.
    QString opacityProperty() const;

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;

Q_SIGNALS:
    void aboutToShow();
    void aboutToHide();
    void firstShown();
    void defaultCloseBtnClicked();
    void defaultContentSizeChanged();
    // Emitted before the window is first shown, when a content widget can still be set.
    void contentWidgetToBeDisplay();

protected:
    NuvoWidgetContainerWindow(QWidget* parent, Qt::WindowFlags flags, QStyle* style = nullptr);

    // Returns the derived class's name for a theme property, such as "background" or "border". For an empty
    // name, returns the prefix of all names.
    virtual QString specificThemeProperty(const QString& name) const = 0;
    // Creates the main layout and installs it in `parent`.
    virtual QBoxLayout* createMainLayout(QWidget* parent) = 0;

    void init() override;
    // Moves the window to its anchor. Called before it is shown.
    virtual void prepareContentAnchor();
    virtual void tryAdjustSelfSize();
    virtual void doAnchorOffsetChange();
    virtual QWidget* relatedWindowWidget(const QObject* object) const;
    virtual QRect relatedWindowRect(const QObject* object, bool withFrame) const;
    virtual bool isTypeEqualWithRelatedWindow(const QObject* object) const;
    virtual bool isReadyShowWithAnchor() const;
    // Returns whether a derived class is animating the opacity. During the animation, the value from
    // setWindowOpacity() is only stored.
    virtual bool isOpacityInnerManaging() const;

    virtual void initStyleOption(KStyleOptionLiteWidget& option) const;
    virtual void draw(const KStyleOptionLiteWidget* option, QPainter* painter) const;
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteWidget* option,
                                const QRect& rect) const;
    virtual void prepareDrawBackGroundArgs(const KStyleOptionLiteWidget* option,
                                           KDrawHelper::KDrawBackGroundExArgs& args) const;
    virtual QColor getThemeBackgroundColor(const QString& themeClass) const;
    virtual QColor getThemeBorderColor(const QString& themeClass) const;
    virtual int borderWrapType() const;
    // Returns the visible region without the shadow. Without a compositing manager, the window is cut to it.
    virtual QRegion outline() const;

    // Returns the margins for the shadow.
    virtual QMargins shadowMarginsHint() const;
    virtual QRect contentRectHint() const;
    // Returns the distance between the buttons and the content, in design pixels.
    virtual int buttonGroupSpacingHint() const;
    virtual QSize buttonGroupMinimumSizeHint() const;
    virtual QSize buttonGroupMaximumSizeHint() const;
    // Returns the position of the buttons for layouts from left to right.
    virtual QPoint buttonGroupPositionHint() const;
    QPoint buttonGroupPositionInside(const QMargins& contentsMargins) const;

    // Returns the index of the content in the main layout.
    virtual int contentIndexHint() const;
    // Creates the content for icon and text. Derived classes can create their own.
    virtual void ensureDefaultContent();
    virtual void updateButtonGroup();
    // Makes the main layout end at the given distance from the buttons. Returns whether the layout has
    // changed.
    bool keepClearOfButtons(int distance);
    void ensureMainLayout();
    void ensureContentWidget();
    void ensureButtonGroup();
    void ensureCloseButton();
    void rebuildMainLayout();
    void adjustDefaultContentSize();
    // Wraps the default text if it would be cut off by the screen, or by the parent of a child widget.
    void wrapWideText();
    // Sets the name for screen readers, unless the owner has set another one.
    void updateAccessibleName(const QString& text);

    QBoxLayout* mainLayout() const;
    NuvoContentLabel* defaultContent() const;
    NuvoCloseButton* closeButton() const;
    QWidget* buttonGroup() const;
    QWidget* anchor() const;
    void setAnchor(QWidget* anchor);
    // Shows the window at `anchor` and handles the anchor's events from then on.
    void showAtAnchor(QWidget* anchor);
    // Returns the widget at which the window is placed: its anchor, its related window or its parent.
    QWidget* placementReference() const;
    bool wasShown() const;
    // Returns the opacity that was last set with setWindowOpacity().
    double requestedOpacity() const;

    // Returns a colour of the theme. If the theme has a class for the content widget or the anchor, that
    // class has priority.
    QColor getThemeSurfaceColor(const QString& property, const QColor& fallback) const;
    int getThemeSurfaceHint(const QString& property, int fallback) const;
    void preparePainterOpacity(QPainter* painter) const;
    void cutToOutline();
    bool isCutToOutline() const;
    void fillBehindOutline(QPainter* painter, const KStyleOptionLiteWidget* option) const;

    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    virtual void onThemeMarginsChanged(const QMargins& margins);
    void onThemeContentsMarginsChanged(const QMargins& margins) override { onThemeMarginsChanged(margins); }
    void onThemePropertiesRefresh() override;
    virtual void onBtnClose();
    virtual void onCloseButtonVisibleChanged();
    void onUpdateLayout();

private:
    void drawShadow(QPainter* painter, const KStyleOptionLiteWidget* option, const QRect& panel) const;

    class Private;
    const std::unique_ptr<Private> d;
};
