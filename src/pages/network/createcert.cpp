/*
 * Collects the details for a certificate and closes with acceptance only when they pass the
 * checks. confirm asks findFault for the first fault; if there is one, it shows the message and
 * the dialog stays open, otherwise it fills details_ and accepts. createPrivate_ decides in each
 * step whether the validity period counts: whether it is shown, checked and passed on.
 */
#include "pages/network/createcert.h"

#include "page/form.h"
#include "page/texts.h"
#include "pages/network/plaintext.h"

#include <QRegularExpressionValidator>

createCert::createCert(bool createPrivate, QWidget* parent)
    : CustomFrame(parent)
    , createPrivate_(createPrivate)
{
    ui_.setupUi(this);
    finishForm(this);
    for (QWidget* widget : std::initializer_list<QWidget*>{ui_.label_3, ui_.lineEdit_time, ui_.label_12})
        widget->setVisible(createPrivate);
    ui_.lineEdit_time->setRange(1, 1500);
    // A validator still lets unfinished input stand, such as a single "U" or nothing, so findFault
    // tests the country again.
    ui_.lineEdit_country->setValidator(new QRegularExpressionValidator(QRegularExpression("[A-Z]{2}"), this));
    for (LineEditByLimit* edit : {ui_.lineEdit_pass, ui_.lineEdit_provience, ui_.lineEdit_region, ui_.lineEdit_orign,
                                  ui_.lineEdit_company, ui_.lineEdit_email})
        edit->setCharLength(47);
    ui_.lineEdit_pass->setAttribute(Qt::WA_InputMethodEnabled, false);
    connect(ui_.btn_ok, &QPushButton::clicked, this, &createCert::confirm);
    connect(ui_.btn_cancle, &QPushButton::clicked, this, &QDialog::reject);
}

// Reports one fault at a time, in the order of the checks. Country and domain name must be filled
// in, the validity period only with createPrivate_, and the remaining fields only have to be plain
// text.
createCert::Fault createCert::findFault() const
{
    const QString country = ui_.lineEdit_country->text();
    if (country.isEmpty())
        return {"K6592_CannotBeEmpty", "K6583_Country"};
    if (!QRegularExpression("^[A-Z]{2}$").match(country).hasMatch())
        return {"K6593_IllegalCountryTip", {}};
    if (ui_.lineEdit__ip->text().isEmpty())
        return {"K6592_CannotBeEmpty", "K6584_DomainNameIP"};
    if (!isPlainText(ui_.lineEdit__ip->text()))
        return {"K6591_MayNotContainChinese", "K6584_DomainNameIP"};

    const QString days = ui_.lineEdit_time->text();
    if (createPrivate_) {
        if (days.isEmpty())
            return {"K6592_CannotBeEmpty", "K6585_ValidityPeriod"};
        // toInt alone would also take a sign or surrounding spaces, so "-5" has to be stopped
        // here.
        if (!std::all_of(days.begin(), days.end(), [](QChar c) { return c >= '0' && c <= '9'; }))
            return {"K6594_IllegalValidityPeriodTip", {}};
        bool isNumber = false;
        // toInt runs first and sets isNumber. With more digits than an int can hold, such as
        // 99999999999, it returns 0, which the comparison lets pass, and only isNumber tells that
        // it failed.
        if (days.toInt(&isNumber) > 65535 || !isNumber)
            return {"K6595_ValidityReriodRange", {}};
    }

    const std::pair<const QLineEdit*, const char*> others[] = {
        {ui_.lineEdit_provience, "K6586_ProvinceState"}, {ui_.lineEdit_region, "K6587_Locality"},
        {ui_.lineEdit_orign, "K6588_Organization"},      {ui_.lineEdit_company, "K6589_Unit"},
        {ui_.lineEdit_email, "K6325_Mail"},              {ui_.lineEdit_pass, "K0005_Password"},
    };
    for (const auto& [edit, name] : others) {
        if (!isPlainText(edit->text()))
            return {"K6591_MayNotContainChinese", name};
    }
    return {};
}

void createCert::confirm()
{
    const Fault fault = findFault();
    if (!fault.message.isEmpty()) {
        DARED::MessageBox::Information(this, translated("K4705_Message", this),
                                       translated(fault.message, this).replace("%s", translated(fault.field, this)));
        return;
    }
    details_.countryAbbr = ui_.lineEdit_country->text();
    details_.domainName = ui_.lineEdit__ip->text();
    // A request carries 0 days, and the hidden field is not read.
    details_.validDays = createPrivate_ ? ui_.lineEdit_time->text().toInt() : 0;
    details_.password = ui_.lineEdit_pass->text();
    details_.province = ui_.lineEdit_provience->text();
    details_.region = ui_.lineEdit_region->text();
    details_.organization = ui_.lineEdit_orign->text();
    details_.company = ui_.lineEdit_company->text();
    details_.email = ui_.lineEdit_email->text();
    // Comes last, so that details() is complete when the caller learns of the acceptance.
    accept();
}
