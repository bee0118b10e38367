#pragma once

// What a screen reader is told about a clickable label, and about a widget that holds one and has its focus.
namespace AccessibleLink {

// Each constructor of such a widget calls this.
void install();

} // namespace AccessibleLink
