#pragma once

#include "platform/krt/ksafe.h"

// Creates environment variables that describe the scenario in which a program is started: an ID for the chain
// of starts, the list of its entries, and each entry's arguments. Doesn't change this process's environment.
class CORVANE_EXPORT KScenarioEnvGuard
{
public:
    using Variables = krt::ksafe::KProcess::Variables;

    KScenarioEnvGuard(const QString& tag, const QString& program, const QString& parameters);

    // Returns the variables for the started program. They are empty unless the program is started by the
    // suite's safe starter or as another user.
    const Variables& variables() const { return m_variables; }

private:
    Variables m_variables;
};
