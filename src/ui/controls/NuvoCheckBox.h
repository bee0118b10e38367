#pragma once

#include "ui/controls/CheckControlButton.h"

#include <QCheckBox>

extern template class CheckControlButton<QCheckBox>;

// A check box in the look of its theme class. Its mark appears from the middle when it is checked. Without a
// text, the box is in the middle of the widget. In a form, give such a widget a fixed size policy.
class CORVANE_EXPORT NuvoCheckBox : public CheckControlButton<QCheckBox>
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

    // Sets an icon that replaces the skin's indicator and gets its size.
    void setCheckStateIcon(const QIcon& icon);

    QSize sizeHint() const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

protected:
    void drawIcon(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                  const QRect& rect) const override;

protected Q_SLOTS:
    virtual void onToggleStateChanged(int state);

private:
    QIcon m_checkStateIcon;
};
