/*
 * Checks the scene where characters are chosen and the rules for making a new one. The first tests
 * follow places and camera keys through the selection scene. The others parse small hand-made
 * tables and check the bodies, clothes, weapons, shields and explanations that result. Gender is 0
 * for a woman and 1 for a man throughout.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Where characters stand and what new ones may be.</summary>
public sealed class LobbyChoiceTests
{
    [Fact]
    public void CharactersStandOnPagesOfFourAndTheLastPageSpreadsOut()
    {
        var scene = LobbySelectScene.Game;
        var places = scene.Places(5, 4);
        // Gives a place as a fraction of the line from start to end, measured along X.
        float Along(int i) => (places[i].X - scene.LineStart.X) / (scene.LineEnd.X - scene.LineStart.X);
        // With n characters on a page, number i (from 0) stands at (i + 1) / (n + 1). Four give
        // 0.2 to 0.8, and the fifth, alone on the second page, stands in the middle.
        Assert.Equal([0.2f, 0.4f, 0.6f, 0.8f, 0.5f], Enumerable.Range(0, 5).Select(i => MathF.Round(Along(i), 4)));
        Assert.Equal(0.8f, (scene.Places(4, 4)[3].X - scene.LineStart.X) / (scene.LineEnd.X - scene.LineStart.X), 4);
        Assert.Empty(scene.Places(0, 4));
    }

    [Fact]
    public void TheCameraGoesOnWhereItsLastFlightEnded()
    {
        foreach (var scene in new[] { LobbySelectScene.Game, LobbySelectScene.Old })
        {
            var (there, back) = (scene.RegionKeys(back: false), scene.RegionKeys(back: true));
            // Each flight must begin with the last key of the one before, at time 0, or the camera
            // would jump. The way back ends at the overview.
            Assert.Equal(scene.EntryKeys[^1] with { Time = 0 }, there[0]);
            Assert.Equal(there[^1] with { Time = 0 }, back[0]);
            Assert.Equal(scene.Overview(5), back[^1]);
        }
        Assert.Equal(-12.779173f, LobbySelectScene.Game.HeadHeight(1, seated: false, female: false), 5);
        Assert.Equal(-21.5f, LobbySelectScene.Game.HeadHeight(1, seated: true, female: true));
    }

    [Fact]
    public void OffersWhatTheTablesAllow()
    {
        RefObject Item(int t3, int t4, int gender, byte country = 1) =>
            new() { Type = new(0, 0, 3, 1, t3, t4), Country = country, Item = new() { Gender = gender } };
        RefObject Body(string code) => new() { Type = new(0, 1, 1, 0, 0, 0), Country = 1, CodeName = code };
        var rows = new Dictionary<uint, RefObject>
        {
            [1] = Body("CHAR_EU_woman_X"), [2] = Body("CHAR_EU_MAN_X"), [3] = Item(9, 3, 0), [4] = Item(9, 4, 2), [5] = Item(6, 7, 2),
            [6] = Item(4, 1, 2), [7] = Item(6, 2, 2, country: 0), [8] = Item(5, 1, 2),
        };
        // A row counts when its first cell is 1 and its second a plain number; blanks around them
        // are cut. Rows switched off with 0, commented out, signed, too short or null are skipped.
        // Id 99 stays, since whether it exists is not checked here.
        var ids = LobbyCreateCatalog.ParseUsableIds(["1\t1", " 1 \t 2 ", "0\t9", "//1\t9", "1\t+9", "1", null, "1\t99", .. Enumerable.Range(3, 6).Select(id => $"1\t{id}")]);
        Assert.Equal([1, 2, 99, 3, 4, 5, 6, 7, 8], ids);
        // Id 99 has no row, so this lookup would throw for it, and the catalog must still come out
        // complete.
        var catalog = LobbyCreateCatalog.Build(ids, id => rows[id], LobbyCreateCatalog.RaceEurope);
        List<uint>[][] lists = [catalog.Models, catalog.Chests, catalog.Legs, catalog.Weapons, catalog.Shields];
        // Each pair lists women's ids, then men's. Gender 2 goes into both, gender 0 into the
        // first alone. Item 7 has another country and item 8 a type that belongs in no list.
        Assert.Equal(["1|2", "3|", "4|4", "5|5", "6|6"], lists.Select(static list => $"{string.Join(',', list[0])}|{string.Join(',', list[1])}"));
        // Choices count from 1: 0 means nothing chosen, and an index past the end gives 0 too.
        Assert.Equal([0u, 5, 0], new[] { 0, 1, 2 }.Select(index => LobbyCreateCatalog.Pick(catalog.Weapons[0], index)));
    }

    [Fact]
    public void EachEuropeanWeaponHasItsArmour()
    {
        // Armour sets of the first two choices: 1 heavy, 2 light, 3 robe.
        var sets = new Dictionary<int, string>
        {
            [0] = "00", [7] = "12", [8] = "12", [9] = "12", [10] = "30", [11] = "30", [12] = "20", [13] = "20", [14] = "30", [15] = "23",
        };
        foreach (var (weapon, wanted) in sets)
        {
            // The two digits are the sets for choices 1 and 2, and 0 means there is none. The
            // maximum is therefore the number of non-zero digits: "20" gives 1.
            Assert.Equal(wanted, $"{LobbyCreateCatalog.EuropeArmourSet(weapon, 1)}{LobbyCreateCatalog.EuropeArmourSet(weapon, 2)}");
            Assert.Equal(wanted.Count(static set => set != '0'), LobbyCreateCatalog.EuropeProtectorMax(weapon));
        }
    }

    [Fact]
    public void OnlyAWeaponForOneHandTakesAShield()
    {
        static bool Takes(int t3, bool twoHanded) =>
            WeaponSetRules.TakesShield(new() { Type = new(0, 0, 3, 1, t3, 2), Item = new() { TwoHanded = twoHanded } });
        // A one-handed weapon takes a shield, a two-handed one doesn't, and neither does an item
        // that is no weapon.
        Assert.Equal([true, false, false], [Takes(6, false), Takes(6, true), Takes(4, false)]);
        Assert.False(WeaponSetRules.TakesShield(null));
    }

    /// <summary>
    /// Index 14 lies one past the last European body and has no explanation. European title keys
    /// carry EU, but the text key may be shared, as with the dagger.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 2, "MAN_BOGY", "MAN_BOGY_EXPLANATION")]
    [InlineData(1, 0, 0, 13, "EU_FEMALE_DEVIL", "EU_FEMALE_DEVIL_EXPLANATION")]
    [InlineData(1, 0, 0, 14, null, null)]
    [InlineData(0, 0, 1, 7, "STT_HEIGHT", "EXPLANATION_HEIGHT")]
    [InlineData(1, 0, 3, 3, "STT_EU_ROBE", "EXPLANATION_EU_ROBE")]
    [InlineData(0, 0, 4, 0, "STT_WEAPON", "EXPLANATION_ARMY_SELECT")]
    [InlineData(1, 0, 4, 1, "STT_EU_DAGGER", "EXPLANATION_DAGGER")]
    [InlineData(0, 0, 4, 1, "STT_SWORD", "EXPLANATION_SWORD")]
    public void ExplainsEachChoice(int race, int gender, int what, int index, string? title, string? text)
    {
        Assert.Equal(title != null, LobbyCreateExplain.For(race, gender, what, index, out var keys));
        // The keys are compared without their common prefix. Where there are none, the
        // null-conditional access keeps them null instead of failing.
        Assert.Equal((title, text), (keys.Title?[LobbyCreateExplain.Prefix.Length..], keys.Text?[LobbyCreateExplain.Prefix.Length..]));
    }

    [Fact]
    public void WhoeverChoseNothingWearsTheDefaultClothes()
    {
        // The seven nulls become empty cells, which puts the type in column 5, the slot in 13, and
        // the male and female files in 19 and 20.
        static string Row(int condition, int type, string male, string female) =>
            string.Join('\t', [1, 0, 0, condition, 0, type, .. new object[7], "0x10", 0, 0, 0, 0, 0, male, female]);
        var cloth = LobbyDefaultCloth.Parse(
        [
            "//", Row(6, 7340, "a.bsr", "xxx"), Row(6, 7340, "b.bsr", "b.bsr"), Row(1, 7340, "c.bsr", "c.bsr"),
            Row(6, new TypeId(0, 0, 3, 1, 9, 4).Value, @"legs\m.BSR", @"..\w.bsr"), Row(6, new TypeId(0, 0, 4, 1, 9, 3).Value, "d.bsr", "d.bsr"),
        ]);
        // Three of the five rows remain: the one with condition 1 and the one whose type starts 0,
        // 0, 4 are dropped. The slot "0x10" is read as hexadecimal 16.
        Assert.Equal([16, 16, 16], cloth.Entries.Select(static entry => entry.Slot));
        Assert.Equal(["a.bsr", @"legs\m.BSR"], cloth.Robe(LobbyCreateCatalog.RaceEurope, 1));
        // The first row of a piece decides, even where it has none for a woman.
        Assert.Empty(cloth.Robe(LobbyCreateCatalog.RaceEurope, 0));
        Assert.Empty(cloth.Robe(LobbyCreateCatalog.RaceChina, 1));
    }
}
