#pragma once

#include "ui/draw/INuvoStyleOptionDrawer.h"
#include "ui/theme/NuvoThemeSupports.h"

#include <QCheckBox>

#include <memory>

class KStyleOptionLiteCheckBox;

// A check box in the look of its theme class. Its mark appears from the middle when it is checked.
class CORVANE_EXPORT NuvoCheckBox : public QCheckBox, public INuvoStyleOptionDrawer
{
    Q_OBJECT
    Q_INTERFACES(INuvoStyleOptionDrawer)
    Q_PROPERTY(QString themeClass READ themeClassName WRITE applyThemeClass)
    Q_PROPERTY(Qt::Alignment alignment READ alignment WRITE setAlignment)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(bool mnemonicModeEnabled READ isMnemonicModeEnabled WRITE setMnemonicModeEnabled)
    Q_PROPERTY(bool highlightCheckEnabled READ isHighlightCheckEnabled WRITE setHighlightCheckEnabled)
    Q_PROPERTY(bool focusBorderEnabled READ isFocusBorderEnabled WRITE setFocusBorderEnabled)
    Q_PROPERTY(bool groupFocusExclusive READ isGroupFocusExclusive WRITE setGroupFocusExclusive)
    Q_PROPERTY(bool themeShapeEnabled READ isThemeShapeEnabled WRITE setThemeShapeEnabled)
    Q_PROPERTY(int toggleAnimationDuration READ toggleAnimationDuration WRITE seToggleAnimationDuration)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)
    Q_PROPERTY(Qt::TextElideMode textElideMode READ textElideMode WRITE setTextElideMode)

public:
    explicit NuvoCheckBox(QWidget* parent = nullptr,
                          NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoCheckBox() override;

    NuvoThemeSupports* getThemeSupports() const;
    bool applyThemeClass(const QString& themeClass, bool reapply = false);
    QString getThemeClassName() const;
    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);
    bool isThemeShapeEnabled() const;
    void setThemeShapeEnabled(bool enabled);

    // With Qt::AlignRight the indicator stands right of the text.
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    int spacing() const;
    void setSpacing(int spacing);
    // Follows the alignment until one is set.
    Qt::TextElideMode textElideMode() const;
    void setTextElideMode(Qt::TextElideMode mode);
    bool isMnemonicModeEnabled() const;
    void setMnemonicModeEnabled(bool enabled);
    bool isHighlightCheckEnabled() const;
    void setHighlightCheckEnabled(bool enabled);

    bool isFocusBorderEnabled() const;
    void setFocusBorderEnabled(bool enabled);
    bool isFocusBorderVisible() const;
    // Whether the focus moves within a QButtonGroup as Qt does it.
    bool isGroupFocusExclusive() const;
    void setGroupFocusExclusive(bool exclusive);

    // Milliseconds in which the mark appears; 0 shows it at once.
    int toggleAnimationDuration() const;
    void seToggleAnimationDuration(int duration);

    // Drawn in place of the skin's indicator at its usual size.
    void setCheckStateIcon(const QIcon& icon);

    void setContentsMargins(const QMargins& margins);
    void setContentsMargins(int left, int top, int right, int bottom);
    // The room that is kept free for the focus border.
    QMargins getFocusBorderMargins() const;

    QSize sizeHint() const override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

protected:
    virtual void draw(const KStyleOptionLiteCheckBox* option, QPainter* painter) const;
    virtual void drawText(QPainter* painter, const KStyleOptionLiteCheckBox* option, const QRect& rect) const;
    virtual void drawIcon(QPainter* painter, const KStyleOptionLiteCheckBox* option, const QRect& rect) const;
    virtual void drawFocusBorder(const KStyleOptionLiteCheckBox* option, QPainter* painter) const;
    virtual void initStyleOption(KStyleOptionLiteCheckBox* option) const;
    virtual QString themeClassName() const;

    void focusInEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    bool hitButton(const QPoint& position) const override;

protected Q_SLOTS:
    void onSizeTypeChanged();
    void onThemePropertiesRefresh();
    void onFontScalingFactorChanged();
    void onFocusBorderStateChanged(bool visible);
    void onThemeContentsMarginsChanged(const QMargins& margins);
    virtual void onToggleStateChanged(int state);

private:
    class Private;
    const std::unique_ptr<Private> d;
};
