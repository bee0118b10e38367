#pragma once

#include "platform/Export.h"

#include <QColor>
#include <QImage>

#include <memory>
#include <vector>

// An effect that changes an image in place. Use it for small images, and not on the GUI thread.
class CORVANE_EXPORT KAbstractEffect
{
public:
    virtual ~KAbstractEffect();

    // Converts the image to a format with four bytes per pixel and changes it. Returns false if the image has
    // no pixels.
    virtual bool apply(QImage& image) const = 0;
};

// An effect that changes each pixel separately.
class CORVANE_EXPORT KAbstractBlendingEffect : public KAbstractEffect
{
public:
    bool apply(QImage& image) const override;
    virtual void blend(uchar& red, uchar& green, uchar& blue) const = 0;
};

// Several effects that are applied to each pixel one after the other.
class CORVANE_EXPORT KCompositeBlendingEffect : public KAbstractBlendingEffect
{
public:
    void addEffect(std::unique_ptr<KAbstractBlendingEffect> effect);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    std::vector<std::unique_ptr<KAbstractBlendingEffect>> m_effects;
};

// Changes the brightness of each pixel towards that of a colour, whose alpha defines how far. The hue is
// unchanged.
class CORVANE_EXPORT KLuminosityBlendingEffect : public KAbstractBlendingEffect
{
public:
    explicit KLuminosityBlendingEffect(const QColor& color);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    const double m_luminosity;
    const double m_strength;
};

// Reduces the saturation. reduction is from 0 to 1.
class CORVANE_EXPORT KSaturationEffect : public KAbstractBlendingEffect
{
public:
    explicit KSaturationEffect(double reduction);
    void blend(uchar& red, uchar& green, uchar& blue) const override;

private:
    const double m_reduction;
};

// A blur. The radius doesn't affect its speed.
class CORVANE_EXPORT KBlurEffect : public KAbstractEffect
{
public:
    explicit KBlurEffect(int radius);
    bool apply(QImage& image) const override;

private:
    const int m_radius;
};
