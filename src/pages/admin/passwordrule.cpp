#include "pages/admin/passwordrule.h"

#include "page/customini.h"
#include "platform/device/context.h"
#include "platform/device/device.h"

#include <QLabel>

#include <set>

CJTPasswordRule passwordRule(const DeviceHandle& device)
{
    CJTPasswordRule rule;
    if (deviceContext().offers(FunctionOption::PasswordRule)) {
        readConfig(device, JTDeviceIoCode::GetPasswordRule, rule);
        return rule.present ? rule : CJTPasswordRule();
    }
    const auto setting = [](const char* key) { return customValue(QString("UIStyle/%1").arg(key), 0).toInt(); };
    if (setting("PasswordRule") != 0) {
        rule.present = true;
        rule.minUserNameLength = setting("UserNameLen");
        rule.minPasswordLength = setting("passwordLen");
        rule.minCharacterClasses = setting("PasswordType");
    }
    return rule;
}

QString passwordRuleText(const CJTPasswordRule& rule)
{
    if (!rule.minUserNameLength && !rule.minPasswordLength && !rule.minCharacterClasses)
        return {};
    // The text is written for 2 kinds of characters and 6 characters.
    QString text = QObject::tr("K6174_PasswordRule");
    auto replaceNext = [&text, from = 0](QChar number, int value) mutable {
        const int at = text.indexOf(number, from);
        if (at < 0)
            return;
        const QString actual = QString::number(value);
        text.replace(at, 1, actual);
        from = at + actual.size();
    };
    replaceNext(u'2', rule.minCharacterClasses);
    replaceNext(u'6', rule.minPasswordLength);
    return text;
}

void showPasswordRule(QLabel* label, const DeviceHandle& device)
{
    const QString text = passwordRuleText(passwordRule(device));
    label->setText(text);
    label->setVisible(!text.isEmpty());
}

bool isTooWeak(const QString& password, const CJTPasswordRule& rule)
{
    enum Class { Digit, Lower, Upper, Other };
    std::set<Class> classes;
    for (const QChar each : password) {
        const bool isAscii = each.unicode() < 0x80;
        classes.insert(isAscii && each.isDigit()       ? Digit
                           : isAscii && each.isLower() ? Lower
                           : isAscii && each.isUpper() ? Upper
                                                       : Other);
    }
    return password.size() < rule.minPasswordLength || int(classes.size()) < rule.minCharacterClasses;
}
