/*
 * Moves one position forward through the text. Every successful take also skips the separator
 * behind its value, so the next call starts directly at the next value or at the end.
 */
#include "ui/icons/SvgNumbers.h"

#include <charconv>
#include <cmath>
#include <cstring>

namespace {

// Far above the numbers in icons. Qt has limits of its own for larger ones.
constexpr double MaximumNumber = 1e4;

} // namespace

SvgNumbers::SvgNumbers(const char* text)
    : m_next(text)
    , m_end(text + std::strlen(text))
{
    skipSpaces();
}

bool SvgNumbers::take(double& number)
{
    const std::from_chars_result read = std::from_chars(m_next, m_end, number);
    // Written as a negated comparison so that NaN, which from_chars() can read, is refused too.
    if (read.ec != std::errc() || !(std::abs(number) <= MaximumNumber))
        return false;
    m_next = read.ptr;
    skipSeparator();
    return true;
}

bool SvgNumbers::takeFlag(bool& flag)
{
    // At the end this sees the terminating null, which is no flag.
    if (*m_next != '0' && *m_next != '1')
        return false;
    flag = *m_next++ == '1';
    skipSeparator();
    return true;
}

char SvgNumbers::takeLetter()
{
    const char letter = *m_next;
    if ((letter < 'A' || letter > 'Z') && (letter < 'a' || letter > 'z'))
        return 0;
    ++m_next;
    skipSpaces();
    return letter;
}

void SvgNumbers::skipSpaces()
{
    m_next += std::strspn(m_next, " \t\r\n");
}

void SvgNumbers::skipSeparator()
{
    skipSpaces();
    // Only one comma is skipped, so in "1,,2" the second number fails.
    if (*m_next == ',') {
        ++m_next;
        skipSpaces();
    }
}
