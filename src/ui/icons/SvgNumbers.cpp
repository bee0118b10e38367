#include "ui/icons/SvgNumbers.h"

#include <charconv>
#include <cmath>
#include <cstring>

SvgNumbers::SvgNumbers(const char* text)
    : m_next(text)
    , m_end(text + std::strlen(text))
{
    skipSeparators();
}

bool SvgNumbers::take(double& number)
{
    const std::from_chars_result read = std::from_chars(m_next, m_end, number);
    if (read.ec != std::errc() || !std::isfinite(number))
        return false;
    m_next = read.ptr;
    skipSeparators();
    return true;
}

bool SvgNumbers::takeFlag(bool& flag)
{
    if (isAtEnd() || (*m_next != '0' && *m_next != '1'))
        return false;
    flag = *m_next++ == '1';
    skipSeparators();
    return true;
}

char SvgNumbers::takeLetter()
{
    const char letter = isAtEnd() ? '\0' : *m_next;
    if ((letter < 'A' || letter > 'Z') && (letter < 'a' || letter > 'z'))
        return 0;
    ++m_next;
    skipSeparators();
    return letter;
}

void SvgNumbers::skipSeparators()
{
    while (!isAtEnd() && std::strchr(", \t\r\n", *m_next))
        ++m_next;
}
