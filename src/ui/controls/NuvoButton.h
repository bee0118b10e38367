#pragma once

#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/skin/ThemedWidget.h"

#include <QAbstractButton>

#include <memory>

class KStyleOptionLiteButton;
class QMenu;
class QStyleOptionButton;

// A push button in the look of its theme class, with an icon beside or above the text, an arrow and a menu.
// It can show a turning ring while the user waits. In a NuvoDialog, it can be the default button, which
// Return presses; a plain QDialog only knows its own. Settings made by the program have priority over those
// of the style and the theme.
class CORVANE_EXPORT NuvoButton : public ThemedWidget<QAbstractButton>, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)
    Q_PROPERTY(IconPosition iconPosition READ iconPosition WRITE setIconPosition)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int borderRadius READ borderRadius WRITE setBorderRadius)
    Q_PROPERTY(int roundFlag READ roundFlag WRITE setRoundFlag)
    Q_PROPERTY(int lineSpacing READ lineSpacing WRITE setLineSpacing)
    Q_PROPERTY(int arrowSpacing READ arrowSpacing WRITE setArrowSpacing)
    Q_PROPERTY(int actualLineSpacing READ actualLineSpacing)
    Q_PROPERTY(int actualLineHeight READ actualLineHeight)
    Q_PROPERTY(bool wordWrap READ wordWrap WRITE setWordWrap)
    Q_PROPERTY(bool mnemonicModeEnabled READ isMnemonicModeEnabled WRITE setMnemonicModeEnabled)
    Q_PROPERTY(bool capsuleModeEnabled READ isCapsuleModeEnabled WRITE setCapsuleModeEnabled)
    Q_PROPERTY(bool clickingStyle READ hasClickingStyle WRITE setClickingStyle)
    Q_PROPERTY(bool waitingStyle READ hasWaitingStyle WRITE setWaitingStyle)
    Q_PROPERTY(bool enforcedGeneralStyle READ hasEnforcedGeneralStyle WRITE enforceGeneralStyle)
    Q_PROPERTY(bool textAutoElide READ textAutoElide WRITE setTextAutoElide)
    Q_PROPERTY(bool borderVisible READ isBorderVisible WRITE setBorderVisible)
    Q_PROPERTY(bool groupFocusExclusive READ isGroupFocusExclusive WRITE setGroupFocusExclusive)
    Q_PROPERTY(bool shrinkable READ shrinkable WRITE setShrinkable)
    Q_PROPERTY(bool iconAutoRotatable READ iconAutoRotatable WRITE setIconAutoRotatable)
    Q_PROPERTY(bool default READ isDefault WRITE setDefault)
    Q_PROPERTY(bool autoDefault READ autoDefault WRITE setAutoDefault)
    Q_PROPERTY(bool themeShapeEnabled READ isThemeShapeEnabled WRITE setThemeShapeEnabled)
    Q_PROPERTY(Qt::Alignment alignment READ alignment WRITE setAlignment)
    Q_PROPERTY(Qt::ArrowType arrowType READ arrowType WRITE setArrowType)
    Q_PROPERTY(ArrowPosition arrowPosition READ arrowPosition WRITE setArrowPosition)
    Q_PROPERTY(QIcon arrowIcon READ arrowIcon WRITE setArrowIcon)
    Q_PROPERTY(QSize arrowSize READ arrowSize WRITE setArrowSize)
    Q_PROPERTY(QSize actualIconSize READ actualIconSize)
    Q_PROPERTY(QSize actualArrowSize READ actualArrowSize)
    Q_PROPERTY(double iconRotation READ iconRotation WRITE setIconRotation)
    Q_PROPERTY(double painterOpacity READ painterOpacity WRITE setPainterOpacity)
    Q_PROPERTY(TextAlignmentPolicy textAlignmentPolicy READ textAlignmentPolicy WRITE setTextAlignmentPolicy)

public:
    enum IconPosition { OnTextLeft, OnTextRight, OnTextTop };
    Q_ENUM(IconPosition)
    enum ArrowPosition { ArrowOnLeft, ArrowOnRight };
    Q_ENUM(ArrowPosition)
    enum TextAlignmentPolicyFlag { None = 0, IgnoreIconPosition = 1 };
    Q_DECLARE_FLAGS(TextAlignmentPolicy, TextAlignmentPolicyFlag)
    Q_FLAG(TextAlignmentPolicy)

    explicit NuvoButton(QWidget* parent = nullptr,
                        NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    explicit NuvoButton(const QString& text, QWidget* parent = nullptr,
                        NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    NuvoButton(const QIcon& icon, const QString& text, QWidget* parent = nullptr,
               NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoButton() override;

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);

    void setText(const QString& text);
    void setIconSize(const QSize& size);
    void setFont(const QFont& font);
    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    void setSizePolicy(QSizePolicy policy);
    void setSizePolicy(QSizePolicy::Policy horizontal, QSizePolicy::Policy vertical);
    int spacing() const;
    void setSpacing(int spacing);
    int borderRadius() const;
    void setBorderRadius(int radius);
    int roundFlag() const;
    void setRoundFlag(int flag);
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);

    IconPosition iconPosition() const;
    void setIconPosition(IconPosition position);
    // Returns the space between lines of text, in screen pixels. Set -1 for the default.
    int lineSpacing() const;
    void setLineSpacing(int spacing);
    int actualLineSpacing() const;
    int actualLineHeight() const;
    QSize actualIconSize() const;
    bool wordWrap() const;
    void setWordWrap(bool wrap);
    bool textAutoElide() const;
    void setTextAutoElide(bool elide);
    TextAlignmentPolicy textAlignmentPolicy() const;
    void setTextAlignmentPolicy(TextAlignmentPolicy policy);
    bool isMnemonicModeEnabled() const;
    void setMnemonicModeEnabled(bool enabled);
    // Returns whether a layout may make the button narrower than its text.
    bool shrinkable() const;
    void setShrinkable(bool shrinkable);

    Qt::ArrowType arrowType() const;
    void setArrowType(Qt::ArrowType type);
    virtual ArrowPosition arrowPosition() const;
    void setArrowPosition(ArrowPosition position);
    QIcon arrowIcon() const;
    void setArrowIcon(const QIcon& icon);
    QSize arrowSize() const;
    void setArrowSize(const QSize& size);
    QSize actualArrowSize() const;
    int arrowSpacing() const;
    void setArrowSpacing(int spacing);
    // Returns whether the arrow is turned around while the button is checked.
    bool autoRotateArrow() const;
    void setAutoRotateArrow(bool rotate);

    bool isFlat() const;
    void setFlat(bool flat);
    bool isCapsuleModeEnabled() const;
    void setCapsuleModeEnabled(bool enabled);
    bool isBorderVisible() const;
    void setBorderVisible(bool visible);
    bool hasFocusBorder() const;
    // Returns whether the button always looks pressed.
    bool hasClickingStyle() const;
    void setClickingStyle(bool clicking);
    // Returns whether the button looks disabled and shows a turning ring in place of its icon.
    bool hasWaitingStyle() const;
    void setWaitingStyle(bool waiting);
    // Returns whether the button has colours that don't depend on the skin.
    bool hasEnforcedGeneralStyle() const;
    void enforceGeneralStyle(bool enforce);
    bool iconAutoRotatable() const;
    void setIconAutoRotatable(bool rotatable);
    double iconRotation() const;
    void setIconRotation(double degrees);
    double painterOpacity() const;
    void setPainterOpacity(double opacity);
    // Returns how the button is mirrored: 1 from left to right, 2 from top to bottom, 3 both ways.
    int flip() const;
    void setFlip(int flip);

    bool isGroupFocusExclusive() const;
    void setGroupFocusExclusive(bool exclusive);
    bool isDefault() const;
    void setDefault(bool on);
    // Returns whether the button becomes the default one when it gets the focus. By default, it does so in
    // dialogs.
    bool autoDefault() const;
    void setAutoDefault(bool on);

    QMenu* menu() const;
    // Doesn't take ownership of `menu`.
    void setMenu(QMenu* menu);
    // Returns where the menu opens on the screen with its present items.
    QPoint menuPosition() const;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    // If textRect isn't high enough for a line of text, extends it within `bounds`.
    static void alignTextRect(QRect& textRect, const QFontMetrics& metrics, const QRect& bounds);

    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    QString styledAdjustedThemeProperty(const QString& property) override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

public Q_SLOTS:
    void showMenu();

Q_SIGNALS:
    void aboutToShowMenu();
    void defaultStateChanged(bool isDefault);

protected:
    virtual void draw(const KStyleOptionLiteButton* option, QPainter* painter) const;
    virtual void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                const QRect& rect) const;
    virtual void drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const;
    virtual void drawText(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const;
    virtual void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const;
    virtual void drawArrow(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const;
    virtual void drawDownArrowIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect,
                                   const QIcon& icon) const;
    virtual void drawWaitingIndicator(QPainter* painter, const KStyleOptionLiteButton* option,
                                      const QRect& rect) const;
    virtual void initStyleOption(KStyleOptionLiteButton& option) const;
    virtual void getRect(const KStyleOptionLiteButton& option, QRect& iconRect, QRect& textRect,
                         QRect& backgroundRect, QRect& arrowRect) const;
    virtual QFont textFont() const;
    virtual void prepareTextArea(const KStyleOptionLiteButton& option, QRect& textRect, int& flags) const;
    virtual QPoint actualMenuPosition(const QPoint& position) const;
    virtual QSize presetArrowSize() const;
    virtual void updateContentsMargins();

    void paintOn(QPainter& painter);
    // Draws the shadow below the button. Returns how the button's background must be drawn.
    KDrawHelper::KDrawBackGroundExArgs
    prepareBackground(QPainter* painter, const KStyleOptionLiteButton& option, const QRect& rect) const;
    void calcContentRect(const QRect& block, const KStyleOptionLiteButton& option, QRect& iconRect,
                         QRect& textRect, QRect& arrowRect) const;
    void calcNonTextRect(const QRect& block, const KStyleOptionLiteButton& option, QRect& iconRect,
                         QRect& arrowRect) const;
    static void splitRect(const QRect& rect, const QSize& firstSize, const QSize& secondSize, int spacing,
                          QRect& firstRect, QRect& secondRect);
    static void alignRect(QRect& rect, const QRect& reference, Qt::Alignment alignment);
    QSize sizeHintForText(const QString& text, bool textSizeOnly) const;
    QFont presetFont() const;
    QPoint getAdjustedMenuPosition() const;
    QRect getAvailableGeometry() const;

    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

protected Q_SLOTS:
    void onSizeTypeChanged() override;
    void onThemePropertiesRefresh() override;
    void onFontScalingFactorChanged() override;
    void onFocusBorderStateChanged(bool visible) override;
    void onThemeContentsMarginsChanged(const QMargins& margins) override;
    virtual void onMenuBtnPressed();

private:
    void updateMetricSpacing();
    void updateMetricBorderRadius();
    void updateArrowSize();
    void updateFont();
    void updateSizePolicy();
    void resetDefaultState(bool isDefault);
    void initQtStyleOption(QStyleOptionButton& option) const;
    QSize qtStyleSizeHint() const;
    bool runIconMorph(bool run);

    class Private;
    const std::unique_ptr<Private> d;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(NuvoButton::TextAlignmentPolicy)
