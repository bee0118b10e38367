#pragma once

// What a screen reader is told about a label, and about a widget that holds a clickable one and has its
// focus.
namespace AccessibleLabels {

// Each constructor of such a widget calls this.
void install();

} // namespace AccessibleLabels
