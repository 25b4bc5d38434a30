#include "platform/config/account.h"

#include "platform/base/values.h"

#include <QTextCodec>

inline namespace brindle {

static QTextCodec& gbk()
{
    static QTextCodec* const codec = QTextCodec::codecForName("GBK");
    return *codec;
}

QString memoText(const QByteArray& memo)
{
    QTextCodec::ConverterState state;
    const QString text = QTextCodec::codecForName("UTF-8")->toUnicode(memo.constData(), memo.size(), &state);
    return state.invalidChars || state.remainingChars ? gbk().toUnicode(memo) : text;
}

QByteArray memoBytes(const QString& text)
{
    const QByteArray memo = gbk().fromUnicode(text);
    return memoText(memo) == text ? memo : text.toUtf8();
}

std::vector<CJTUserInfo> CJTUserAccount::users() const
{
    std::vector<CJTUserInfo> all;
    for (const CJTGroupInfo& group : groups)
        all.insert(all.end(), group.users.begin(), group.users.end());
    return all;
}

const CJTGroupInfo* CJTUserAccount::groupOf(int userId) const
{
    const auto holds = [userId](const CJTGroupInfo& group) { return findBy(group.users, &CJTUserInfo::id, userId); };
    const auto found = std::find_if(groups.begin(), groups.end(), holds);
    return found == groups.end() ? nullptr : &*found;
}

}
