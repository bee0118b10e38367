#pragma once

// A part of a text.
struct TextRange
{
    int start;
    int length;

    int end() const { return start + length; }
};
