#pragma once

#include "ui/controls/NuvoProgressWidget.h"

// A straight progress bar with round ends, and the percentage beside it if wanted. Fills from the side where
// lines of text begin, or from the bottom.
class CORVANE_EXPORT NuvoProgressBar : public NuvoProgressWidget
{
    Q_OBJECT
    Q_PROPERTY(Qt::Orientation orientation READ orientation WRITE setOrientation)
    Q_PROPERTY(Qt::Alignment alignment READ alignment WRITE setAlignment)
    Q_PROPERTY(bool invertedAppearance READ invertedAppearance WRITE setInvertedAppearance)
    Q_PROPERTY(int thickness READ thickness WRITE setThickness)
    Q_PROPERTY(int spacing READ spacing WRITE setSpacing)
    Q_PROPERTY(int minimumLength READ minimumLength WRITE setMinimumLength)

public:
    explicit NuvoProgressBar(QWidget* parent = nullptr);
    NuvoProgressBar(QWidget* parent, Qt::Orientation orientation, bool unused = false);
    ~NuvoProgressBar() override;

    Qt::Orientation orientation() const;
    // Returns the end at which the bar is placed. The percentage is at the other end.
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment);
    bool invertedAppearance() const;

    // Returns the thickness in screen pixels.
    int thickness() const;
    void setThickness(int thickness);
    int minimumLength() const;
    void setMinimumLength(int length);
    int spacing() const;
    void setSpacing(int spacing);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

public Q_SLOTS:
    void setOrientation(Qt::Orientation orientation);
    void setInvertedAppearance(bool inverted);

protected:
    virtual void resetOrientation(Qt::Orientation orientation);
    // Returns the width that is reserved for the percentage, or 0.
    virtual int percentageTextAreaWidth(const KStyleOptionLiteProgress* option) const;
    virtual int percentageTextAreaHeight(const KStyleOptionLiteProgress* option) const;
    virtual Qt::Alignment defaultAlignment(Qt::Orientation orientation) const;

    void initStyleOption(KStyleOptionLiteProgress& option) const override;
    void drawShape(const KStyleOptionLiteProgress* option, QPainter* painter, const QRect& rect,
                   double percentage) const override;
    QRect getShapeRect(const KStyleOptionLiteProgress* option) const override;
    QRect getTextRect(const KStyleOptionLiteProgress* option) const override;
    QGradient tailTransparentGradient(const KStyleOptionLiteProgress* option,
                                      const QColor& color) const override;

private:
    Qt::Orientation m_orientation;
    int m_thickness = 0;
    int m_minimumLength = 0;
    bool m_isInverted = false;
    bool m_isAlignmentGiven = false;
};
