#pragma once

#include <QStyleOption>

// A style option with a type number of the toolkit's own, so that qstyleoption_cast knows it. The style takes
// an option of version 1 or later only.
template<typename QtOption, int typeNumber, int defaultVersion = 1>
class KStyleOptionBase : public QtOption
{
public:
    enum StyleOptionType { Type = typeNumber };
    enum StyleOptionVersion { Version = defaultVersion };

    explicit KStyleOptionBase(int version = defaultVersion)
        : QtOption(version)
    {
        this->type = typeNumber;
    }
    // A copy made by Qt's class is one of Qt's type and version.
    KStyleOptionBase(const KStyleOptionBase& other)
        : QtOption(other)
    {
        this->version = other.version;
        this->type = other.type;
    }
    KStyleOptionBase& operator=(const KStyleOptionBase& other) = default;
};
