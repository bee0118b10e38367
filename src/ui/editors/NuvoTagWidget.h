#pragma once

#include "ui/controls/NuvoWidget.h"
#include "ui/draw/VuviZiDelayInit.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QIcon>

#include <memory>

// A chip: a word in a rounded box, with an icon on either side of it and a button that closes it. A click or
// the space bar marks it as selected and back, Delete does what the button does.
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

    // By the user or by the program.
    bool isSelected() const;
    void setSelected(bool selected);
    // For the program's own use.
    bool selectable() const;
    void setSelectable(bool selectable);
    // Whether clicks are reported.
    bool isClickable() const;
    void setClickable(bool clickable);

    NuvoThemeSupports::SizeType sizeType() const;
    void setSizeType(NuvoThemeSupports::SizeType sizeType);

    // The same with and without a button.
    QSize sizeHint() const override;
    bool eventFilter(QObject* watched, QEvent* event) override;

Q_SIGNALS:
    // The chip leaves it to the program what closing means.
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
