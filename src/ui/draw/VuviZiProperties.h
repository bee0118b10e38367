#pragma once

// Properties that a single widget sets to choose how the application style treats it.
namespace VuviZi {

// On a menu: the platform's look.
constexpr char Prop_UseLegacyQtStyle[] = "useQtStyle";
// On an item view: the toolkit's indentation, item layout and branch indicators.
constexpr char Prop_DelegateUseLiteStyle[] = "delegateUseLiteStyle";
// On any widget: it counts as a menu of the toolkit.
constexpr char Prop_LiteMenuBased[] = "litemenuBased";
// On any widget: what lies under the mouse looks like the rest. Set while the user works with touch.
constexpr char Prop_IgnoreHoverState[] = "__k_gesture_ignoreHoverState__";

} // namespace VuviZi
