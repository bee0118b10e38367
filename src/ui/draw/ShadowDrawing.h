#pragma once

class NuvoStyleOptionShadowBorder;
class QPainter;

// The two looks of the soft shadow around a window, painted anew. The style paints them into a small picture
// once and stretches that over windows of any size.

// Lines along the sides and a gradient in each corner.
void drawShadowStrips(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter);
// Rounded rectangles inside each other, with an optional border of one design pixel around the window.
void drawShadowRings(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter);

// The shadow's depth at an offset of 0.
int shadowDepth(const NuvoStyleOptionShadowBorder& shadow);
