#pragma once

#include "platform/krt/ksafe.h"

// Tells a program in its environment that it is started in a known scenario: an id for the chain of starts,
// the list of its entries, and each entry's arguments. The variables are for the started program alone; this
// process's environment stays as it is.
class CORVANE_EXPORT KScenarioEnvGuard
{
public:
    using Variables = krt::ksafe::KProcess::Variables;

    KScenarioEnvGuard(const QString& tag, const QString& program, const QString& parameters);

    // Empty for a start that isn't tagged: only the suite's safe starter and starts as another user are.
    const Variables& variables() const { return m_variables; }

private:
    Variables m_variables;
};
