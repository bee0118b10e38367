#pragma once

// Properties of a single widget that change how the application style treats it.
namespace VuviZi {

// Gives a menu the platform's look.
constexpr char Prop_UseLegacyQtStyle[] = "useQtStyle";
// Gives an item view the toolkit's indentation, item layout and branch indicators.
constexpr char Prop_DelegateUseLiteStyle[] = "delegateUseLiteStyle";
// Has the style treat the widget as one of the toolkit's menus.
constexpr char Prop_LiteMenuBased[] = "litemenuBased";
// Disables the hover look. Set while the user works with touch.
constexpr char Prop_IgnoreHoverState[] = "__k_gesture_ignoreHoverState__";
// Marks a widget that surrounds others, such as a shadow or a frame.
constexpr char Prop_BorderWidget[] = "BorderWidget";
// A text of a widget. Other widgets have theirs in Prop_Text or Prop_PlaceHolderText.
constexpr char Prop_TabFocusText[] = "tabFocusText";
constexpr char Prop_Text[] = "text";
constexpr char Prop_PlaceHolderText[] = "placeholderText";
// A permanent name of the widget, for tests and statistics.
constexpr char Prop_QtSpyName[] = "qtspyName";
// The permanent name of a part of the user interface.
constexpr char Prop_UISurface[] = "ui_surface";
// The suite's service that a part of the user interface belongs to.
constexpr char Prop_UIService[] = "ui_service";

} // namespace VuviZi
