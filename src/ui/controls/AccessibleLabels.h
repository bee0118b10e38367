#pragma once

// Describes labels to screen readers, and widgets that contain a clickable label and have its focus.
namespace AccessibleLabels {

// Call from each constructor of such a widget.
void install();

} // namespace AccessibleLabels
