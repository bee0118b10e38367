/*
 * Translates Qt's keys and modifiers into the numbers that owners of browsers expect. The two
 * functions don't depend on each other and keep no state except constant tables, which are built
 * on first use.
 */
#include "KeyCodes.h"

#include <QHash>
#include <QKeyEvent>

namespace webengine {

int keyCode(const QKeyEvent& event)
{
    // Both characters of a key share one code, paired as on a US keyboard: Key_Semicolon and
    // Key_Colon give 0xBA, and Key_Exclam gives the code of '1'.
    static const QHash<int, int> codes = {
        {Qt::Key_Backspace, 0x08},  {Qt::Key_Tab, 0x09},         {Qt::Key_Backtab, 0x09},
        {Qt::Key_Clear, 0x0C},      {Qt::Key_Return, 0x0D},      {Qt::Key_Enter, 0x0D},
        {Qt::Key_Shift, 0x10},      {Qt::Key_Control, 0x11},     {Qt::Key_Alt, 0x12},
        {Qt::Key_AltGr, 0x12},      {Qt::Key_Pause, 0x13},       {Qt::Key_CapsLock, 0x14},
        {Qt::Key_Escape, 0x1B},     {Qt::Key_Space, 0x20},       {Qt::Key_PageUp, 0x21},
        {Qt::Key_PageDown, 0x22},   {Qt::Key_End, 0x23},         {Qt::Key_Home, 0x24},
        {Qt::Key_Left, 0x25},       {Qt::Key_Up, 0x26},          {Qt::Key_Right, 0x27},
        {Qt::Key_Down, 0x28},       {Qt::Key_Print, 0x2C},       {Qt::Key_Insert, 0x2D},
        {Qt::Key_Delete, 0x2E},     {Qt::Key_Help, 0x2F},        {Qt::Key_Super_L, 0x5B},
        {Qt::Key_Super_R, 0x5C},    {Qt::Key_Meta, 0x5B},        {Qt::Key_Menu, 0x5D},
        {Qt::Key_NumLock, 0x90},    {Qt::Key_ScrollLock, 0x91},  {Qt::Key_Semicolon, 0xBA},
        {Qt::Key_Colon, 0xBA},      {Qt::Key_Equal, 0xBB},       {Qt::Key_Plus, 0xBB},
        {Qt::Key_Comma, 0xBC},      {Qt::Key_Less, 0xBC},        {Qt::Key_Minus, 0xBD},
        {Qt::Key_Underscore, 0xBD}, {Qt::Key_Period, 0xBE},      {Qt::Key_Greater, 0xBE},
        {Qt::Key_Slash, 0xBF},      {Qt::Key_Question, 0xBF},    {Qt::Key_QuoteLeft, 0xC0},
        {Qt::Key_AsciiTilde, 0xC0}, {Qt::Key_BracketLeft, 0xDB}, {Qt::Key_BraceLeft, 0xDB},
        {Qt::Key_Backslash, 0xDC},  {Qt::Key_Bar, 0xDC},         {Qt::Key_BracketRight, 0xDD},
        {Qt::Key_BraceRight, 0xDD}, {Qt::Key_Apostrophe, 0xDE},  {Qt::Key_QuoteDbl, 0xDE},
        {Qt::Key_Exclam, '1'},      {Qt::Key_At, '2'},           {Qt::Key_NumberSign, '3'},
        {Qt::Key_Dollar, '4'},      {Qt::Key_Percent, '5'},      {Qt::Key_AsciiCircum, '6'},
        {Qt::Key_Ampersand, '7'},   {Qt::Key_Asterisk, '8'},     {Qt::Key_ParenLeft, '9'},
        {Qt::Key_ParenRight, '0'},
    };
    const int key = event.key();
    // Must come before the general cases, which would return the main keyboard's codes: 5 on the
    // keypad is 0x65, not 0x35, and its asterisk is 0x6A, not '8'. Other keypad keys, such as
    // Enter, continue below.
    if (event.modifiers() & Qt::KeypadModifier) {
        if (key >= Qt::Key_0 && key <= Qt::Key_9)
            return 0x60 + key - Qt::Key_0;
        static const QHash<int, int> pad = {{Qt::Key_Asterisk, 0x6A}, {Qt::Key_Plus, 0x6B},
                                            {Qt::Key_Minus, 0x6D},    {Qt::Key_Period, 0x6E},
                                            {Qt::Key_Comma, 0x6E},    {Qt::Key_Slash, 0x6F}};
        if (pad.contains(key))
            return pad.value(key);
    }
    // Qt's values for these keys equal the ASCII codes of digits and capital letters, so Key_A is
    // 0x41 with or without Shift.
    if ((key >= Qt::Key_0 && key <= Qt::Key_9) || (key >= Qt::Key_A && key <= Qt::Key_Z))
        return key;
    // Qt numbers the function keys consecutively, so F5 gives 0x70 + 4 = 0x74.
    if (key >= Qt::Key_F1 && key <= Qt::Key_F24)
        return 0x70 + key - Qt::Key_F1;
    // A key that isn't in the table gives 0.
    return codes.value(key);
}

int keyModifiers(Qt::KeyboardModifiers modifiers)
{
    // Each modifier has its own bit, so Shift with Control gives 2 | 4 = 6. Others, such as
    // KeypadModifier, are dropped.
    return (modifiers & Qt::ShiftModifier ? 2 : 0) | (modifiers & Qt::ControlModifier ? 4 : 0) |
           (modifiers & Qt::AltModifier ? 8 : 0) | (modifiers & Qt::MetaModifier ? 128 : 0);
}

} // namespace webengine
