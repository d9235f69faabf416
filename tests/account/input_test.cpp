/*
 * Runs the account checks over tables of texts. In the first test a check returns its message, and
 * an empty string means that the text is accepted; in the second, CheckIDCard only answers yes or
 * no. A row that differs prints its text and the loop goes on, so one run shows all such rows.
 */
#include "account/input_checks.h"

#include <gtest/gtest.h>

using namespace RegexInspection;

TEST(AccountInput, IsRefusedWithItsReason) {
    struct Case {
        // The checks share one signature, so a plain function pointer lets rows for different
        // checks stand in one table.
        std::string (*check)(std::string_view);
        const char *text, *error;
    };
    const char *phone = "手机号错误，请输入正确手机号！", *password = "密码格式错误，请输入6～20位非空字符！";
    for (const Case& c : {
             Case{AccountInspection, "", "手机号不能为空"},
             Case{AccountInspection, "13800138000", ""},
             Case{AccountInspection, "013800138000", ""},
             Case{AccountInspection, "113800138000", phone},
             Case{AccountInspection, "1380013800", phone},
             Case{AccountInspection, "+8613800138000", phone},
             Case{AccountInspection, "  ", phone},
             Case{PassWordInspection, "", "密码不能为空"},
             Case{PassWordInspection, "1234567890123456789012345", ""},
             Case{PassWordInspection, "a 石敢当石敢当", ""},
             Case{PassWordInspection, "abc de", password},
             Case{PassWordInspection, "石敢当\u3000石敢当", password},
             Case{OldPassWordInspection, "", "旧密码不能为空"},
             Case{OldPassWordInspection, "12345", "旧密码格式错误，请输入6～20位非空字符！"},
             Case{CodeInspection, "", "验证码不能为空"},
             Case{CodeInspection, "1234567", ""},
             Case{CodeInspection, "12345a6", "验证码错误！"},
             Case{NameInspection, "", "姓名不能为空"},
             Case{NameInspection, "石敢当", ""},
             Case{NameInspection, "Ada B. Lovelace", ""},
             Case{NameInspection, "石敢当 A", "姓名错误！"},
             Case{NameInspection, "石石石石石石石石石石石石石石石石石石石石石", "姓名错误！"},
             Case{IDCardInspection, "", "身份证号不能为空"},
             Case{IDCardInspection, "1", "身份证号错误！"},
         })
        EXPECT_EQ(c.check(c.text), c.error) << c.text;
}

TEST(AccountInput, KnowsIdentityNumbers) {
    struct Case {
        const char* number;
        bool isValid;
    };
    for (const Case& c : {
             // The last character follows from the 17 before it: here their weighted sum is 167,
             // 167 mod 11 is 2, and 2 is written as X or x. Numbers of 15 digits have a two-digit
             // year and no check character.
             Case{"11010519491231002X", true},
             Case{"11010519491231002x", true},
             Case{"110105194912310021", false},
             Case{"440524188001010014", true},
             Case{"100105194912310025", false}, // no such province
             Case{"110105190002290024", false}, // 1900 was no leap year
             Case{"110105200002290024", false}, // it was in 2000, but the check character is another
             Case{"0101051949123100", false},
             Case{"11010549123100", false},
             Case{"110105491231002", true},
             Case{"100105491231002", false},
             Case{"110105491331002", false},
             Case{"", false},
         })
        EXPECT_EQ(IDCardValidation::CheckIDCard(c.number), c.isValid) << c.number;
    // With 29 February 2000 as the birthday, exactly one of the eleven possible endings may pass:
    // the weighted sum is 132, 132 mod 11 is 0, and that gives 1.
    int valid = 0;
    // A std::string leaves out the terminating zero, which a loop over the bare literal would try
    // as a twelfth ending.
    for (const char last : std::string("0123456789x"))
        valid += IDCardValidation::CheckIDCard(std::string("11010520000229002") + last);
    EXPECT_EQ(valid, 1);
}
