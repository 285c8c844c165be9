/*
 * Builds a letter from a mail and reads back the text of its label: a short subject stays whole,
 * one that is too long is cut and ends in three dots.
 */
#include <gtest/gtest.h>

#include "engine/files/Files.h"
#include "screens/quests/LetterBox.h"
#include "support/TestPhone.h"

TEST(Letter, ALongSubjectKeepsClearOfTheTimeBelow) {
    engine::files::setAssetRoot(CONTENT_DIR);
    const TestPhone phone;
    const auto subject = [&](const std::string& text) {
        const auto mail = std::make_shared<DB::TUserMessageData>();
        mail->M_Subject = text;
        Letter* const letter = phone.add(Letter::create(mail));
        return letter->find<engine::Text>("label_name")->text();
    };
    EXPECT_EQ(subject("Gift of the day"), "Gift of the day");
    std::string endless;
    // These letters take three bytes each in UTF-8, so the sizes compared below are bytes, not
    // letters.
    for (int i = 0; i < 60; ++i) endless += "ขอบคุณ ";
    const std::string shown = subject(endless);
    EXPECT_LT(shown.size(), endless.size());
    EXPECT_TRUE(shown.ends_with("...")) << shown;
}
