#pragma once

#include "ui/controls/NuvoWidget.h"

// A small number or text in a coloured circle, such as the number of unread messages. Without either, it is a
// dot.
class CORVANE_EXPORT NuvoBadgeWidget : public NuvoWidget
{
    Q_OBJECT
    Q_PROPERTY(int number READ numberInfo WRITE setNumberInfo)
    Q_PROPERTY(QString text READ textInfo WRITE setTextInfo)
    Q_PROPERTY(QColor textColor READ getTextColor WRITE setTextColor)
    Q_PROPERTY(QColor outCircleColor READ getOutCircleBgColor WRITE setOutCircleBgColor)
    Q_PROPERTY(QColor innerCircleColor READ getInnerCircleBgColor WRITE setInnerCircleBgColor)

public:
    explicit NuvoBadgeWidget(QWidget* parent = nullptr);
    ~NuvoBadgeWidget() override;

    // Returns the number. Numbers above 99 are shown as "99+". A negative number isn't shown, and a text
    // replaces any number.
    int numberInfo() const;
    void setNumberInfo(int number);
    QString textInfo() const;
    void setTextInfo(const QString& text);

    // Returns the colour that was set. If it is invalid, the theme's is used.
    QColor getTextColor() const;
    void setTextColor(const QColor& color);
    QColor getOutCircleBgColor() const;
    void setOutCircleBgColor(const QColor& color);
    QColor getInnerCircleBgColor() const;
    void setInnerCircleBgColor(const QColor& color);

    QSize sizeHint() const override;

public Q_SLOTS:
    void updateFont();

protected:
    QString composedText(const QString& text, int number) const;
    void paintEvent(QPaintEvent* event) override;

private:
    void showInfo(const QString& text, int number);

    class Private;
    const std::unique_ptr<Private> d;
};
