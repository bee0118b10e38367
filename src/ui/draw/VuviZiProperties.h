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
// On a widget that lies round others, such as a shadow or a frame.
constexpr char Prop_BorderWidget[] = "BorderWidget";
// What a widget says, by the names that widgets give it.
constexpr char Prop_TabFocusText[] = "tabFocusText";
constexpr char Prop_Text[] = "text";
constexpr char Prop_PlaceHolderText[] = "placeholderText";
// A name that stays the same, for those who test or count. A part of the user interface has one, and the
// service of the suite that it belongs to.
constexpr char Prop_QtSpyName[] = "qtspyName";
constexpr char Prop_UISurface[] = "ui_surface";
constexpr char Prop_UIService[] = "ui_service";

} // namespace VuviZi
