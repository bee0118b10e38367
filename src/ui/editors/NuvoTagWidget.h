#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/draw/VuviZiDelayInit.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>

#include <memory>

// A chip: a word in a rounded box, with optional icons and a close button. A click or the space bar selects
// it or deselects it. The Delete key works like the close button.
class CORVANE_EXPORT NuvoTagWidget : public VuviZiDelayInit<NuvoWidget>
{
    Q_OBJECT
    Q_PROPERTY(QIcon prefixIcon READ prefixIcon WRITE setPrefixIcon)
    Q_PROPERTY(QIcon suffixIcon READ suffixIcon WRITE setSuffixIcon)
    Q_PROPERTY(QString text READ text WRITE setText)
    Q_PROPERTY(bool closeButtonVisible READ isCloseButtonVisible WRITE setCloseButtonVisible)
    Q_PROPERTY(NuvoThemeSupports::SizeType sizeType READ sizeType WRITE setSizeType)

public:
    explicit NuvoTagWidget(QWidget* parent = nullptr,
                           NuvoThemeSupports::SizeType sizeType = NuvoThemeSupports::ST_Large);
    ~NuvoTagWidget() override;

    QString text() const;
    void setText(const QString& text);
    int textPixelSize() const;
    void setTextPixelSize(int size);
    bool textAutoElide() const;
    void setTextAutoElide(bool elide);

    QIcon prefixIcon() const;
    void setPrefixIcon(const QIcon& icon);
    QSize prefixIconSize() const;
    void setPrefixIconSize(const QSize& size);
    QIcon suffixIcon() const;
    void setSuffixIcon(const QIcon& icon);
    QSize suffixIconSize() const;
    void setSuffixIconSize(const QSize& size);
    bool isCloseButtonVisible() const;
    void setCloseButtonVisible(bool visible);

    // Returns whether the user or the program has selected the chip.
    bool isSelected() const;
    void setSelected(bool selected);
    // Returns the stored setting, which the chip itself ignores.
    bool selectable() const;
    void setSelectable(bool selectable);
    // Returns whether tagWidgetClicked() is emitted.
    bool isClickable() const;
    void setClickable(bool clickable);

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // Returns a size that doesn't depend on whether there is a close button.
    QSize sizeHint() const override;
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    // Emitted when the user wants to close the chip. The program must remove it.
    void closeButtonClicked();
    void tagWidgetClicked();

protected:
    void init() override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private Q_SLOTS:
    void onThemeClassChanged(const QString& oldClass, const QString& newClass);
    void onSizeTypeChanged() override;
    void onContentWidgetFontChanged();
    void onContentWidgetLineSpacingChanged();

private:
    friend class AccessibleTag;
    static void introduceToScreenReaders();
    void tellScreenReaders();

    void ensureCloseButton();
    void toggle();
    void updateContentsMargins();
    QSize closeButtonSize() const;
    void updateCloseButtonSize();
    void updateCloseButtonThemeClass();
    void updateContentWidgetThemeClass();
    void updateContentWidgetPalette();
    void updateContentWidgetMinimumHeight();

    class Private;
    const std::unique_ptr<Private> d;
};
