#include "player/player_fixture.h"

#include "player/rules/equip_views.h"
#include "player/rules/gem_set.h"

TEST_F(PlayerTest, APieceIsStrongerWithItsLevelAndNamedByItsColour) {
    sm_globalsettings settings;
    settings.equipQualName = "4:史诗;7:传说;11:神话";
    load(settings, equip(1, 1), equip(2, 2), values(9, 1, 50, 0), values(9, 2, 0, 400));
    const Ins_Equip weapon = own(11, 1, 9, 1), helmet = own(12, 2, 9, 3);
    EXPECT_EQ(weapon.Atk(), 50);
    EXPECT_EQ(weapon.Hp(), 0);
    EXPECT_EQ(helmet.Hp(), 400 + 2 * 40);
    EXPECT_EQ(helmet.Atk(), 0);
    EXPECT_EQ(weapon.qualName() + weapon.qualAdd_num(), "传说+2");
    const std::pair<int, const char*> steps[] = {
        {3, ""}, {4, ""}, {6, "+2"}, {7, ""}, {10, "+3"}, {15, "+4"}, {16, ""}};
    for (const auto& [qual, step] : steps) EXPECT_EQ(own(13, 1, qual).qualAdd_num(), step) << qual;
}

TEST_F(PlayerTest, AHighQualityReplacesABonusOfTheSameKind) {
    load(equip(1, 1, 0, "4,101;7,102;11,103"), predicate(101, "mulAtk", "0.1"), predicate(102, "mulHp", "0.1"),
        predicate(103, "mulAtk", "0.3"));
    EXPECT_EQ(ids(own(11, 1, 8).UnlockedPredicates()), (std::vector{101, 102}));
    EXPECT_EQ(ids(own(11, 1, 12).UnlockedPredicates()), (std::vector{102, 103}));
}

TEST_F(PlayerTest, WornGemsAndCompleteSuitsCount) {
    load(equip(1, 1, 5), equip(2, 2, 5), equip(3, 3, 5), equip(4, 4, 6), gem(70, 1, 4), predicate(200, "mulAtk", "0.1"),
        predicate(300, "mulHp", "0.2"), predicate(301, "mulHp", "0.5"), sm_equip_suit{{}, 1, 5, 2, "", "300"},
        sm_equip_suit{{}, 2, 6, 2, "", "301"});
    for (const int uid : {11, 12, 13, 14}) own(uid, uid - 10), wear(uid);
    player.store.equipLocation[E_EquipPositionNew::Shoes] = 99; // a piece that the player doesn't have
    ownGem(31, 70, 200);
    player.store.equip[11].gemSetSlot = {{1, 0}, {2, 1}, {3, 31}, {4, 77}};
    EXPECT_EQ(ids(player.EquipInlayPredicates()), (std::vector{200, 300}));
    ASSERT_EQ(player.store.Equip_Suit_All().size(), 1u);
    EXPECT_EQ(player.store.Equip_Suit_All()[0].cur, 2);
    EXPECT_EQ(player.store.Equip_Suit_All()[0].predicateDesc(), "第300条");
    EXPECT_EQ(player.store.Equip_Suit(player.store.equip[14]).cur, 1);
}

TEST_F(PlayerTest, EquipmentIsListedInFourOrders) {
    sm_equip rare = equip(2, 1, 1);
    rare.rarity = 2;
    load(equip(1, 3, 2), rare, equip(3, 2, 3));
    own(11, 1, 5, 9), own(12, 2, 5, 1), own(13, 3, 7, 4), own(14, 3, 7, 4);
    using enum E_EquipSelecType;
    const auto listed = [this](E_EquipSelecType type) { return uids(player.store.GetIns_Equips(type)); };
    EXPECT_EQ(listed(Qual), (std::vector{13, 14, 12, 11}));
    EXPECT_EQ(listed(Position), (std::vector{12, 13, 14, 11}));
    EXPECT_EQ(listed(TaoZhuang), (std::vector{12, 11, 13, 14}));
    EXPECT_EQ(listed(Level), (std::vector{11, 13, 14, 12}));
}

TEST_F(PlayerTest, ComposingTakesPiecesAndTheItemsThatStandForThem) {
    load(equip(1, 1), equip(2, 1), equip(3, 2), rule(5, "2,4,3"), rule(6, "1,4,1"),
        item(900401, EnumItemType::ComposeMaterial_Equip, 4), item(900402, EnumItemType::ComposeMaterial_Equip, 4));
    own(11, 1, 5), own(12, 2, 4), own(13, 2, 4), own(14, 3, 4);
    wear(13);
    player.store.items = {{900401, 1}, {900402, 9}};
    const Ins_Equip piece = player.store.equip[11];
    EXPECT_EQ(uids(player.store.equip_composeMaterial(piece, 0)), (std::vector{12})); // the worn one is safe
    EXPECT_FALSE(player.store.isCanCompose(piece));
    player.store.items[900401] = 2;
    EXPECT_TRUE(player.store.isCanCompose(piece));
    EXPECT_EQ(uids(player.store.equips_compose(piece)), (std::vector{11, 0, 0, 12}));
    EXPECT_EQ(player.store.equips_noCompose(piece).size(), 9u + 2);

    EXPECT_FALSE(player.store.isCanCompose(own(15, 1, 6))); // wants its own type, and no items
    own(16, 1, 4);
    EXPECT_TRUE(player.store.isCanCompose(player.store.equip[15]));
    EXPECT_FALSE(player.store.isCanCompose(own(17, 1, 16)));
    EXPECT_TRUE(player.store.equips_compose(player.store.equip[17]).empty());
    EXPECT_EQ(uids(player.store.GetIns_Equips_Compose()), (std::vector{15, 11, 17, 12, 13, 16, 14}));
    using enum E_EquipPositionNew;
    for (const E_EquipPositionNew any : {None, Weapon})
        EXPECT_EQ(uids(player.store.Equip_Red_CanCompose(any)), (std::vector{15, 11}));
    EXPECT_TRUE(player.store.Equip_Red_CanCompose(Helmet).empty());
}

TEST_F(PlayerTest, ARuleWithAnUnreadableNumberComposesNothing) {
    load(equip(1, 1), rule(5, "2,x,3"));
    own(12, 1, 3);
    const Ins_Equip piece = own(11, 1, 5);
    EXPECT_FALSE(player.store.isCanCompose(piece));
    EXPECT_TRUE(player.store.equip_composeMaterial(piece, 0).empty());
    EXPECT_EQ((Vo_Equip_AttrChange{piece, piece}).materialQual(), 0);
}

TEST_F(PlayerTest, APieceShowsWhatComposingMakesOfIt) {
    sm_globalsettings settings;
    settings.equipQualAdd = "5,1;6,2";
    load(settings, equip(1103001, 1, 0, "9,101"), equip(1104001, 1), predicate(101, "mulAtk", "0.1"), rule(8, "2,5,1"),
        values(8, 1, 50, 0), values(9, 1, 70, 0));
    const auto made = Vo_Equip_Compose::Equip_NewCompose(own(11, 1103001, 3, 5));
    ASSERT_TRUE(made);
    EXPECT_EQ(made->typeId, 1104001);
    EXPECT_EQ(made->level, 5);
    EXPECT_FALSE(Vo_Equip_Compose::Equip_NewCompose(own(11, 1103001, 16)));

    const Ins_Equip before = own(11, 1103001, 8);
    const Vo_Equip_AttrChange change{before, Vo_Equip_Compose::Equip_NewCompose(before)};
    EXPECT_EQ(change._Equip_New->typeId, 1103001); // from the fourth quality on it stays the same equipment
    EXPECT_EQ(change.addNum(), "+1");
    EXPECT_EQ(change.materialNum(), 1);
    ASSERT_EQ(change.attrs().size(), 2u);
    EXPECT_EQ(change.attrs()[1].name() + change.attrs()[1].val + ">" + change.attrs()[1].lastVal, "攻击50>70");
    EXPECT_EQ(change.predicateDesc(), "第101条");
}

TEST_F(PlayerTest, TakingAPieceApartGivesBackWhatItCost) {
    sm_globalsettings settings;
    settings.equipQual_NotDownGrading = "4,7";
    settings.equipQualUnlockSkillId = "4,5,6;7,8,9,10;11";
    load(settings, equip(1, 1), rule(7, "2,7,1"), rule(8, "2,7,3"), sm_equip_position{{}, 1, 1, 101},
        item(900701, EnumItemType::ComposeMaterial_Equip), sm_equip_levelup_material{{}, 1, 1, 50, 1},
        sm_equip_levelup_material{{}, 2, 2, 120, 2}, sm_equip_levelup_material{{}, 3, 3, 999, 9});
    EXPECT_TRUE(player.Equip_DownGrading(own(11, 1, 4, 1)).empty());
    const auto options = player.Equip_DownGrading(own(11, 1, 9, 3));
    ASSERT_EQ(options.size(), 2u);
    EXPECT_EQ(options[0].gold.ToString() + ";" + options[0].tuzhiItem.ToString(), "1,170;101,3");
    EXPECT_EQ(options[0].equip.level, 1);
    EXPECT_EQ(options[0].equip.qual, 9);
    EXPECT_EQ(options[1].equip.qual, 7);
    ASSERT_TRUE(options[1].composeMaterial);
    EXPECT_EQ(options[1].composeMaterial->ToString(), "900701,4");
    EXPECT_TRUE(player.Equip_DownGrading(own(11, 1, 4, 3))[1].isNotDownGrading);
}

TEST_F(PlayerTest, ALevelNeedsGoldBlueprintsAndRoom) {
    load(equip(1, 1), equip(2, 2), values(4, 1, 50, 0), values(4, 2, 0, 400), sm_equip_position{{}, 1, 1, 101},
        sm_equip_levelup_material{{}, 5, 5, 100, 2}, sm_equip_levelup_material{{}, 20, 20, 0, 0});
    own(11, 1, 4, 5);
    wear(11);
    EXPECT_FALSE(player.isHadRedTip_equip_all());
    player.baseInfo.gold = 100;
    player.store.items[101] = 2;
    EXPECT_TRUE(player.isHadRedTip_equip_all());
    player.store.equip[11].level = 20;
    EXPECT_FALSE(player.isHadRedTip_equip_all());

    const Vo_Equip_levelUpGrade weapon(own(12, 1, 9, 3), player), helmet(own(13, 2, 9, 3), player);
    EXPECT_EQ(weapon.Atk(), 50 + 2 * 5) << "its type's own quality tells what levels bring";
    EXPECT_EQ(helmet.Hp(), 400 + 2 * 40);
    EXPECT_EQ(weapon.Hp() + helmet.Atk(), 0);
}

TEST_F(PlayerTest, LikeGemsAreStackedAndComposedTogether) {
    load(equip(1, 1), gem(71, 1, 1), gem(72, 1, 2, "1_1_3"), gem(81, 2, 1), predicate(201, "addAtk", "5", "", "atk"),
        predicate(202, "addHp", "9", "", "hp"), predicate(203, "addAtk", "6", "", "atk"),
        sm_gem_slotposition{{}, 4, 4, 3, 1});
    for (const int uid : {11, 12, 14, 15}) ownGem(uid, 71, uid % 2 ? 201 : 203);
    ownGem(13, 71, 202), ownGem(16, 81, 201), ownGem(17, 71, 202);
    own(5, 1);
    player.store.equip[5].gemSetSlot = {{1, 17}, {2, 0}};

    Vo_Equip_GemSet view = player.equip_GemSet(5);
    ASSERT_EQ(view.gems().size(), 2u);
    EXPECT_EQ(view.gems()[0].num, 4);
    EXPECT_EQ(view.GemComposeInfo().size(), 1u);
    EXPECT_EQ(view.ComposeGemParas, ",11,12,14-,72"); // five gems make one, not two

    EXPECT_EQ(view.GemSetType(13).kind, GemTarget::replace); // hp is there already
    EXPECT_EQ(view.GemSetType(13).slot, 1);
    EXPECT_EQ(view.GemSetType(11).kind, GemTarget::freeSlot);
    EXPECT_TRUE(view.GetFreeGems());
    EXPECT_FALSE(view.isFull_GemSlot());
    player.store.equip[5].gemSetSlot = {{1, 17}, {2, 11}, {3, 12}, {4, 14}};
    EXPECT_TRUE(view.isFull_GemSlot());
    EXPECT_EQ(view.GemSetType(15).slot, 2);
    EXPECT_EQ(player.store.GetGems_Store().size(), 7u); // the bag shows set gems too
}

TEST_F(PlayerTest, TreasuresAreWornInTheSlotsOfTheirKind) {
    load(treasure(1, 1, 1), treasure(1, 3, 1, "101"), treasure(2, 1, 1), treasure(3, 1, 2, "102"), treasure(4, 1, 1),
        predicate(101, "mulAtk", "0.1"), predicate(102, "mulHp", "0.1"));
    Info_Store& store = player.store;
    store.fabao_star[1].type = 1;
    store.fabao_star[1].star = 3;
    store.fabao_star[3].type = 3;
    store.fabao_star[3].star = 1;
    store.fabao_equip_zhudong = {{2, 1}, {1, 0}, {3, 3}};
    const auto active = store.GetFaBaos(Enum_FaBaoCategory::zhudong);
    ASSERT_EQ(active.size(), 3u);
    EXPECT_EQ(active[0].type, 1);
    EXPECT_TRUE(active[0].isEquiped);
    EXPECT_EQ(active[0].skillDesc, (std::map<int, std::string>{{1, "星1"}, {3, "星3"}}));
    EXPECT_EQ(active[1].type, 4); // better than the other one that is still missing
    EXPECT_FALSE(active[1].isUnlock);
    EXPECT_FALSE(store.TransformFaBao(3)->isEquiped); // a passive one in an active slot
    EXPECT_EQ(store.TransformFaBao(1, true)->star, 1);
    EXPECT_FALSE(store.TransformFaBao(9));

    // Right after a reply nobody has looked at the treasures yet.
    EXPECT_TRUE(store.GetFaBao_CanEquip(Enum_FaBaoCategory::zhudong).empty());
    EXPECT_EQ(store.GetFaBao_CanEquip(Enum_FaBaoCategory::beidong).size(), 1u);
    EXPECT_EQ(store.FaBaoPosition_RedTip(Enum_FaBaoCategory::zhudong)[1], 0);
    EXPECT_EQ(store.FaBaoPosition_RedTip(Enum_FaBaoCategory::beidong)[1], 1);
    EXPECT_EQ(ids(player.EquipedFabaoPredicates()), (std::vector{101, 102}));
    EXPECT_EQ(player.fabao_atk(), 21 + 7);
}

TEST_F(PlayerTest, ATreasureWhoseRowNamesAnotherTypeStillFindsThatRow) {
    const auto row = std::make_shared<sm_fabao>();
    row->type = 2, row->star = 1;
    config::GameTables tables;
    tables.table("fabao")->addKey("1-1");
    tables.table("fabao")->addRow(row);
    GameConfigData::InitMsgp(config::writeDocument(tables));
    EXPECT_TRUE(player.store.TransformFaBao(1, true).value().Mo()) << "the treasure hunt shows its picture";
}
