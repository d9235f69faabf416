#include "signed_in_play.h"

#include "account/user_manager.h"
#include "battle/stage/battle_entry.h"
#include "core/formats/digest.h"
#include "engine/scene/scene.h"
#include "engine/widgets/widget.h"
#include "start/scenes.h"

using namespace Driver;

static const std::string panels = "SoftCanvas/ActionLayer/", registration = panels + "RegisterPanel/BackPanel/",
                         login = panels + "LoginPanel/BackPanel/", realName = panels + "AuthenticationPanel/BackPanel/",
                         change = panels + "ResetPassPanel/BackPanel/", ball = "SoftCanvas/FloatLayer/FloatPanel/",
                         phone = "13900139000";

class Account : public PlayTest {};

TEST_F(Account, IsRegisteredWithACodeAndKeepsItsNewPassword) {
    const Servers servers;
    defineScenes();
    defineBattleScene();
    Scenes::load("UpdateRes");
    tap(login + "ResigerButton");
    type(registration + "PhoneInput", phone);
    tap(registration + "CodeButton");
    waitText("重新获取(");
    picture("account_register");
    type(registration + "PassInput", "taohua88");
    type(registration + "PassAginInput", "taohua89");
    type(registration + "CodeInput", servers.order("code?phone=" + phone));
    tap(registration + "RegisterButton");
    EXPECT_EQ(read(registration + "ErrText"), "两次输入密码不一致");
    type(registration + "PassAginInput", "taohua88");
    tap(registration + "RegisterButton");
    tap(login + "LoginButton"); // all is filled in

    type(realName + "RealNameInput", "小桃");
    type(realName + "RealNumInput", "110101199003071231");
    tap(realName + "SubmitButton");
    EXPECT_EQ(read(realName + "ErrText"), "身份证号错误！");
    picture("account_real_name");
    type(realName + "RealNumInput", "110101199003071233");
    tap(realName + "SubmitButton");
    gone(realName + "SubmitButton");
    EXPECT_TRUE(UserManager::GetInstance().GetCurUser()->authentication);

    // The floating button is dragged to the other edge, and opens its menu from there.
    drag(ball + "ButtonPanel/MainImage", {700, -300});
    EXPECT_NEAR(Driver::find(ball + "ButtonPanel")->get<Widget>()->worldPosition().x, 540 - 44, 1);
    tap(ball + "ButtonPanel/MainImage");
    pass(0.3);
    picture("account_menu");
    tap(ball + "ButtonPanel/Image2");
    type(change + "OldPassInput", "taohua89");
    type(change + "PassInput", "lihua99");
    type(change + "PassAginInput", "lihua99");
    tap(change + "SubmitButton");
    waitText("原密码错误！");
    type(change + "OldPassInput", "taohua88");
    tap(change + "SubmitButton");
    gone(change + "SubmitButton");
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, Md5("lihua99"));

    // It stays on the screen, wherever the finger leaves it.
    for (const float up : {1.f, -1.f}) {
        drag(ball + "ButtonPanel/MainImage", {0, up * 3000});
        ASSERT_NEAR(Driver::find(ball + "ButtonPanel")->get<Widget>()->worldPosition().y, up * (1200 - 44), 1);
    }

    // It is hidden only by who says so twice.
    for (const bool isSure : {false, true}) {
        const std::string question = panels + "CloseFloatPanel/BackPanel/";
        tap(ball + "ButtonPanel/MainImage");
        pass(0.3);
        picture("account_menu_at_the_bottom");
        tap(ball + "ButtonPanel/Image3");
        pass(0.3);
        picture("account_hide_button");
        tap(question + (isSure ? "TrueButton" : "CancelButton"));
        gone(question + "TrueButton");
        EXPECT_EQ(!Driver::find(ball + "ButtonPanel"), isSure);
    }
}

TEST_F(Account, GetsANewPasswordForOneThatWasForgotten) {
    const Servers servers;
    defineScenes();
    Scenes::load("UpdateRes");
    type(login + "AccountInput", phone);
    type(login + "PassWordInput", "taohua88");
    tap(login + "LoginButton");
    wait(panels + "LoginSueccesPanel");
    pass(0.5);
    tap(panels + "LoginSueccesPanel/BackPanel/SwitchButton");

    const std::string recovery = panels + "GetPassPanel/BackPanel/";
    tap(login + "BackPassButton");
    EXPECT_EQ(read(recovery + "PhoneInput"), phone);
    tap(recovery + "CodeButton");
    waitText("重新获取(");
    const std::string code = servers.order("code?phone=" + phone);
    type(recovery + "PassInput", "lihua99");
    type(recovery + "PassAginInput", "lihua99");
    type(recovery + "CodeInput", code == "000000" ? "000001" : "000000");
    tap(recovery + "SubmitButton");
    waitText("验证码错误！");
    type(recovery + "CodeInput", code);
    tap(recovery + "SubmitButton");
    tap(login + "LoginButton"); // all is filled in
    wait("UI_LoginWindow/Panel/LoginPanel/Enter");
    EXPECT_EQ(UserManager::GetInstance().GetSaveUser().passWord, Md5("lihua99"));
}
