#pragma once

#include "platform/Export.h"

#include <QString>

namespace pugi {
class xml_node;
}

// Decides whether a node of a user interface description is left out for this product, language and machine.
// The node's attribute "filter" is an expression of conditions such as "lang=de_DE,en_US" or
// "support:Feature!=true", joined by ";" for "and" and "|" for "or". A condition without "=" or "!=" is true,
// and those after it are ignored up to the next "|". Derive from this class to add keys.
class CORVANE_EXPORT KUiFilter
{
public:
    virtual ~KUiFilter() = default;

    bool needFilter(const pugi::xml_node& node) const;
    // Returns whether a QDomElement is left out. This is a template so that only programs that use
    // QDomElement load Qt's XML module.
    template<typename DomElement>
    bool needFilter(const DomElement& element) const
    {
        return needFilter(element.attribute("filter"), element.attribute("idKey"));
    }
    // Returns whether the expression is true.
    bool isThroughFilter(const QString& expression) const;

protected:
    enum CONDITION_TYPE { None = 0, Equal = 1, Unequal = 2 };

    virtual bool handleCondition(const QString& key, const QString& value, CONDITION_TYPE type) const;
    virtual bool getIsOfficialIndepentComponent() const { return false; }

    bool isThroughFilterCond(const QString& conjunction) const;
    // Compares `actual` with `expected`, which is a list separated by commas. One entry of the list must
    // match.
    static bool dealCondition(const QString& actual, const QString& expected, CONDITION_TYPE type);
    static bool dealCondition(bool actual, const QString& expected, CONDITION_TYPE type);

private:
    bool needFilter(const QString& expression, const QString& name) const;
    bool handleNamedCondition(const QString& kind, const QString& name, const QString& value,
                              CONDITION_TYPE type) const;
};
