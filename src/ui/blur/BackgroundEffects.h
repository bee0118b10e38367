#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QImage>

#include <memory>
#include <vector>

// Changes pictures in place. They are meant for small ones, away from the GUI thread.
class CORVANE_EXPORT KAbstractEffect
{
public:
    virtual ~KAbstractEffect();

    // False for a picture without pixels. One without four bytes a pixel gets them.
    virtual bool apply(QImage& image) const = 0;
};

// Changes every pixel by itself.
class CORVANE_EXPORT KAbstractBlendingEffect : public KAbstractEffect
{
public:
    bool apply(QImage& image) const override;
    virtual void blend(uchar& red, uchar& green, uchar& blue) const = 0;
};

// Several effects in one pass, one after the other.
class CORVANE_EXPORT KCompositeBlendingEffect : public KAbstractBlendingEffect
{
public:
    void addEffect(std::unique_ptr<KAbstractBlendingEffect> effect);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    std::vector<std::unique_ptr<KAbstractBlendingEffect>> m_effects;
};

// Brings the brightness of every pixel near the colour's, as near as the colour is opaque, and keeps its hue.
class CORVANE_EXPORT KLuminosityBlendingEffect : public KAbstractBlendingEffect
{
public:
    explicit KLuminosityBlendingEffect(const QColor& color);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    const double m_luminosity;
    const double m_strength;
};

// Takes so much of the colour away, from 0 to 1.
class CORVANE_EXPORT KSaturationEffect : public KAbstractBlendingEffect
{
public:
    explicit KSaturationEffect(double reduction);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    const double m_reduction;
};

// Takes as long for a large radius as for a small one.
class CORVANE_EXPORT KBlurEffect : public KAbstractEffect
{
public:
    explicit KBlurEffect(int radius);
    bool apply(QImage& image) const override;

private:
    const int m_radius;
};
