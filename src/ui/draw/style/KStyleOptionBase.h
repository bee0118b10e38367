#pragma once

#include <QStyleOption>

// A style option with the toolkit's own type number, so that qstyleoption_cast recognises it. The style only
// accepts options of version 1 or later.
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
    // Copies the option with its version and type, which Qt's copy constructor would reset.
    KStyleOptionBase(const KStyleOptionBase& other)
        : QtOption(other)
    {
        this->version = other.version;
        this->type = other.type;
    }
    KStyleOptionBase& operator=(const KStyleOptionBase& other) = default;
};
