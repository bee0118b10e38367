#pragma once

// Describes labels to screen readers. A clickable label is described as a link.
namespace AccessibleLabels {

// Call from the constructor of each of these classes: NuvoLabel, NuvoClickableLabel and
// NuvoClickableContentLabel. Only the first call has an effect.
void install();

} // namespace AccessibleLabels
