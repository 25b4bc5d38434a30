#include "pages/face/person.h"

#include <QFileInfo>

std::vector<Choice> sexChoices()
{
    return {{"K6833_Male", FacePictureInfo::Male}, {"K6834_Female", FacePictureInfo::Female}};
}

std::vector<Choice> certificateChoices()
{
    return {{"K6846_OfficerCard", 1}, {"K6847_IDCard", 2}, {"K6848_Passport", 3}, {"K6849_Other", 4}};
}

std::vector<Choice> orNone(const char* none, std::vector<Choice> choices)
{
    choices.insert(choices.begin(), {none, 0});
    return choices;
}

QString textFor(const std::vector<Choice>& choices, int value)
{
    const Choice* found = findBy(choices, &Choice::value, QVariant(value));
    return found ? found->text : QString();
}

static int valueOf(const std::vector<Choice>& choices, const QString& word, int otherwise)
{
    for (const Choice& choice : choices) {
        if (translated(choice.text) == word)
            return choice.value.toInt();
    }
    return otherwise;
}

FacePictureInfo personFromFile(const QString& path)
{
    const QStringList pieces = QFileInfo(path).fileName().section('.', 0, 0).split('_');
    const auto text = [&](int piece, int maxBytes) { return fitUtf8(pieces.value(piece), maxBytes); };
    FacePictureInfo person;
    person.name = text(0, FacePictureInfo::NameBytes);
    person.sex = valueOf(sexChoices(), pieces.value(1), FacePictureInfo::Male);
    const QStringList date = pieces.value(2).split('-');
    if (date.size() == 3)
        person.birthday = QDate(date[0].toInt(), date[1].toInt(), date[2].toInt());
    person.province = text(3, FacePictureInfo::TextBytes);
    person.city = text(4, FacePictureInfo::TextBytes);
    person.certificateType = valueOf(certificateChoices(), pieces.value(5), 0);
    person.certificateNumber = text(6, FacePictureInfo::TextBytes);
    person.contact = text(7, FacePictureInfo::TextBytes);
    return person;
}
