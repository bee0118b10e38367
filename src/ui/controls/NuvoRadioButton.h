/*
 * Declares a radio button that builds on a shared template base and adds its own size, focus
 * border, painting and reaction to toggling. Its settings are Qt properties, so style sheets and
 * property() can reach them by name. Text and icon are painted by separate virtual methods, so a
 * subclass can replace one and keep the other.
 */
#pragma once

#include "ui/controls/CheckControlButton.h"

#include <QRadioButton>

// Keeps each including source file from instantiating the template itself. One source file must
// hold the explicit instantiation, or linking fails.
extern template class CheckControlButton<QRadioButton>;

using KStyleOptionLiteRadioButton = KStyleOptionLiteCheckBox;

// A radio button in the look of its theme class. Its dot grows when the button is checked.
class CORVANE_EXPORT NuvoRadioButton : public CheckControlButton<QRadioButton>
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
    explicit NuvoRadioButton(QWidget* parent = nullptr,
                             NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    explicit NuvoRadioButton(const QString& text, QWidget* parent = nullptr,
                             NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoRadioButton() override;

    QSize sizeHint() const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;
    // Returns 0 while the focus border is disabled, and otherwise the given radius for a button
    // with text.
    int styledAdjustedFocusBorderRadius(int radius) const override;

protected:
    void drawText(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                  const QRect& rect) const override;
    void drawIcon(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                  const QRect& rect) const override;

protected Q_SLOTS:
    // Connected to toggled() in the constructor. An override that does not call this one leaves
    // out the reveal of the dot.
    virtual void onToggled(bool checked);
};
