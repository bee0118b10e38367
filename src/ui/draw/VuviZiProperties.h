#pragma once

// Properties that a single widget sets to choose how the application style treats it.
namespace VuviZi {

// On a menu: the platform's look.
constexpr char Prop_UseLegacyQtStyle[] = "useQtStyle";
// On an item view: the toolkit's indentation, item layout and branch indicators.
constexpr char Prop_DelegateUseLiteStyle[] = "delegateUseLiteStyle";
// On any widget: it counts as a menu of the toolkit.
constexpr char Prop_LiteMenuBased[] = "litemenuBased";

} // namespace VuviZi
