#pragma once

#include "ui/controls/NuvoButton.h"

// The button of a message bar. It is filled, or only a text in the colour that would fill it.
class KContentMsgButton : public NuvoButton
{
    Q_OBJECT

public:
    explicit KContentMsgButton(QWidget* parent);

    // Sets whether the button is only a text. Its colour is the property colorProperty of the theme class
    // colorClass.
    bool isTextOnly() const { return m_isTextOnly; }
    void setTextOnly(bool textOnly, const QString& colorClass, const QString& colorProperty);

protected:
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
    void drawText(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;

private:
    void updateSize();

    QString m_colorClass;
    QString m_colorProperty;
    bool m_isTextOnly = false;
};
