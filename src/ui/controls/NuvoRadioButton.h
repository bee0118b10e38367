#pragma once

#include "ui/draw/INuvoStyleOptionDrawer.h"
#include "ui/theme/NuvoThemeSupports.h"

#include <QRadioButton>

#include <memory>

class KStyleOptionLiteCheckBox;
using KStyleOptionLiteRadioButton = KStyleOptionLiteCheckBox;

// A radio button in the look of its theme class. Its dot grows when it is chosen.
class CORVANE_EXPORT NuvoRadioButton : public QRadioButton, public INuvoStyleOptionDrawer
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
    void setFocusBorderVisible(bool visible);
    // Whether the focus moves within a QButtonGroup as Qt does it.
    bool isGroupFocusExclusive() const;
    void setGroupFocusExclusive(bool exclusive);

    // Milliseconds in which the mark appears; 0 shows it at once.
    int toggleAnimationDuration() const;
    void seToggleAnimationDuration(int duration);

    QSize sizeHint() const override;
    void styledDraw(const QStyleOption* option, QPainter* painter) const override;
    QRect styledAdjustedFocusRect(const QRect& rect) override;
    int styledAdjustedFocusBorderRadius(int radius) const override;

protected:
    virtual void draw(const KStyleOptionLiteRadioButton* option, QPainter* painter) const;
    virtual void drawText(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                          const QRect& rect) const;
    virtual void drawIcon(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                          const QRect& rect) const;
    virtual void drawFocusBorder(const KStyleOptionLiteRadioButton* option, QPainter* painter) const;
    virtual void initStyleOption(KStyleOptionLiteRadioButton* option) const;
    virtual QString themeClassName() const;

    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    bool hitButton(const QPoint& position) const override;

protected Q_SLOTS:
    void onSizeTypeChanged();
    void onThemePropertiesRefresh();
    void onFontScalingFactorChanged();
    void onFocusBorderStateChanged(bool visible);
    void onThemeContentsMarginsChanged(const QMargins& margins);
    virtual void onToggled(bool checked);

private:
    class Private;
    const std::unique_ptr<Private> d;
};
