#pragma once

#include "ui/controls/NuvoButton.h"

// The button of a message bar: filled, or only a text in the colour that its theme class would fill it with.
class KContentMsgButton : public NuvoButton
{
    Q_OBJECT

public:
    explicit KContentMsgButton(QWidget* parent);

    // For a text alone, the theme class and the property in it that give its colour.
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
