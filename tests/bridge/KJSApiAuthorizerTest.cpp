/*
 * Checks that rights are asked for bit by bit, remembered, and refused to unknown callers.
 * allows() wraps a name and a mask of scopes in a request; the authorizer splits the mask, calls
 * DoAuth() for bits that it has no answer for yet, and keeps the answers by list key and API name.
 * The recorded scopes show which bits led to a question.
 */
#include "web/bridge/jscore/KJSApiAuthorizer.h"

#include "platform/kbase/KComObject.h"

#include <gtest/gtest.h>

namespace {

// Replies with fixed rules, and records the requests.
class Rules : public KJSApiAuthorizer
{
public:
    QString key = "site";
    quint32 refused = 0;
    QList<quint32> asked;

    bool allows(const QString& name, quint32 scopes)
    {
        QueryAuthInfo question;
        question.apiName = name;
        question.scopes = scopes;
        return OnQueryApiAuthorization(question);
    }

protected:
    QString GetAuthListKey(const QueryAuthInfo&) override { return key; }
    bool DoAuth(const QueryAuthInfo&, EVEKJSApiAuthScope scope) override
    {
        asked << scope;
        return !(refused & scope);
    }
};

using Asked = QList<quint32>;

} // namespace

TEST(KJSApiAuthorizer, AsksForEachRightOnceAndForNoMoreAfterARefusal)
{
    const auto rules = kbase::create<Rules>();
    rules->refused = 0x4;
    EXPECT_TRUE(rules->allows("A.one", 0x3));
    EXPECT_TRUE(rules->allows("A.one", 0x3));
    EXPECT_TRUE(rules->allows("A.one", 0x2));
    EXPECT_EQ(rules->asked, Asked({0x1, 0x2}));
    // A permission doesn't include further rights.
    EXPECT_FALSE(rules->allows("A.one", 0x400F));
    // The refusal of 0x4 is remembered, so the list doesn't grow. 0x400F also contained 0x8 and
    // 0x4000, but the asking stopped at the refused bit.
    EXPECT_FALSE(rules->allows("A.one", 0x4));
    EXPECT_EQ(rules->asked, Asked({0x1, 0x2, 0x4}));
    EXPECT_TRUE(rules->allows("A.one", 0x1));

    rules->asked.clear();
    // The mask splits into 0x1, 0x80000 and 0x40000000, asked from the lowest up. 0x1 is asked
    // again because it was granted to A.one, not to A.other.
    EXPECT_TRUE(rules->allows("A.other", 0x40080001));
    EXPECT_EQ(rules->asked, Asked({0x1, 0x80000, 0x40000000}));
    rules->key = "other site";
    EXPECT_TRUE(rules->allows("A.other", 0x1));
    EXPECT_EQ(rules->asked.size(), 4);
}

TEST(KJSApiAuthorizer, RefusesWhomItDoesntKnowAndAllowsWhatNeedsNoRight)
{
    const auto rules = kbase::create<Rules>();
    EXPECT_TRUE(rules->allows("A.one", 0x400));
    EXPECT_TRUE(rules->asked.isEmpty());
    EXPECT_TRUE(rules->allows("A.one", JSScope_Void));
    EXPECT_EQ(rules->asked, Asked({JSScope_Void}));
    rules->key.clear();
    // 0x400 passed without a question above, but an empty list key refuses even that.
    EXPECT_FALSE(rules->allows("A.one", 0x400));
    // Without a browser, nothing is allowed.
    struct Plain : KJSApiAuthorizer
    {
        bool ShowAuthMessageBox(const QueryAuthInfo&, const QString&) override { return true; }
    };
    EXPECT_FALSE(kbase::create<Plain>()->OnQueryApiAuthorization({}));
}
