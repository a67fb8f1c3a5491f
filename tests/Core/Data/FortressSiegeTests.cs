/*
 * Checks the rules for fortress structures: their prices and upgrades, the repair cost, the
 * buttons and tooltip a player sees, and the look at each degree of damage. The tables are built
 * from text rows in the test itself, so the columns used in Structure must match those the parser
 * reads. The look depends on what was shown before, so its checks form one sequence in which the
 * order matters.
 */
namespace ZyrMobile.Tests.Core.Data;

public class FortressSiegeTests
{
    /// <summary>
    /// Fills the few columns that matter in a row of 97 and leaves the others at 0. The caller
    /// chooses whether the row is in service, which id and code it has, and two of its prices.
    /// </summary>
    static string Structure(string inService, uint id, string code, string repair, string gold)
    {
        var cells = Enumerable.Repeat("0", 97).ToArray();
        (cells[0], cells[1], cells[2], cells[8], cells[9], cells[10], cells[11], cells[27], cells[28], cells[94], cells[95], cells[96], cells[33]) =
            (inService, $"{id}", code, "1", "1", "2", " 5 ", repair, "100", gold, "7", "125", "3");
        return string.Join('\t', cells);
    }

    [Fact]
    public void StructuresKnowTheirPricesAndWhatTheyBecome()
    {
        var data = FortressStructureData.Parse(
            [Structure("0", 1, "STRUCTURE_A", "1", "1"), Structure("1", 1, "STRUCTURE_A", "500", "900"), Structure("1", 2, "STRUCTURE_B", "2", "2"),
                Structure("1", 3, "STRUCTURE_C", "3", "3"), Structure("1", 4, "STRUCTURE_D", "4", "4"), Structure("1", 5, "STRUCTURE_E", "5", "5"), "1\t9\tMOB"],
            ["1\tSTRUCTURE_A\t-\tSTRUCTURE_B\tSTRUCTURE_C\tSTRUCTURE_D\txxx", "1\tSTRUCTURE_B\t-\tSTRUCTURE_E", "1\tSTRUCTURE_C\t-\txxx", "0\tSTRUCTURE_D\t-\tSTRUCTURE_E"]);

        // Five ids remain: the first row is out of service and must not take the place of the
        // second, which has the same id, and the MOB row is skipped.
        Assert.Equal(5, data.CostCount);
        Assert.Equal(new(500, 100, 900, 7, 125, 3), data.Cost(1));
        // There are three ways, 0 to 2, and way 3 falls back to the first.
        Assert.Equal([2u, 3, 4, 2], new[] { 0, 1, 2, 3 }.Select(way => data.Next(1, way)));
        // One way only; none any more; nothing is said.
        Assert.Equal([5u, 0, 4], new uint[] { 2, 3, 4 }.Select(id => data.Next(id)));
    }

    [Fact]
    public void RepairsCostByWhatIsMissing()
    {
        Assert.Equal(1099, FortressStructureRules.RepairCost(1000, 0, 500, 100));
        // Half the points are missing, so half of 3000 is charged.
        Assert.Equal(1500, FortressStructureRules.RepairCost(1000, 500, 3000, 100));
        Assert.Equal(0, FortressStructureRules.RepairCost(1000, 1000, 500, 100));
        // More points than the maximum count as nothing missing, so the cost does not turn
        // negative.
        Assert.Equal(0, FortressStructureRules.RepairCost(1000, 1200, 500, 100));
    }

    /// <summary>
    /// A position at level 0 offers building alone, even with a next structure known. Missing
    /// points offer a repair, and an upgrade needs a next structure, which 0 denies.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 10, 10, 5, true, false, false)]
    [InlineData(true, 1, 4, 10, 5, false, true, false)]
    [InlineData(false, 1, 10, 10, 5, false, false, true)]
    [InlineData(false, 1, 10, 10, 0, false, false, false)]
    public void AStructureOffersWhatItNeeds(bool position, byte level, uint hp, uint max, uint next, bool build, bool repair, bool upgrade) =>
        Assert.Equal((build, repair, upgrade), FortressStructureRules.Buttons(position, level, hp, max, next));

    [Fact]
    public void OnlyOwnersLearnTheStrengthOfAStructure()
    {
        var tower = new FortressStructureTipInput { NameKey = "Tower", HasNext = true, MaxHp = 10, Hp = 4, Level = 1, Defense = 3, NextReqLevel = 2, UpgradeGold = 50, Minutes = 125 };
        // The other side gets the name and nothing more.
        Assert.Equal(["Tower"], Tip(tower, ownerSide: false, owner: false));
        Assert.Equal(
        [
            "Tower", "", "UIIT_MSG_GUILD_CONDITION : " + FortressStructureRules.StatusRepair, "UIIT_STT_FORT_BATTLEAIDE_UPGRADE : step 1", "PARAM_DUR : 4/10",
            "UIIT_STT_FORT_BATTLEAIDE_DEFENSE : 3", "", "PARAM_CONDITION_OF_NEXT_LEVEL", "PARAM_REQ_LV 2", "UIIT_STT_FORT_BATTLEAIDE_UPGRADE_GOLD 50 UIIT_STT_GOLD", "", "2:5",
        ], Tip(tower, ownerSide: true, owner: true));
        // The owner's own side still sees the state, but what the next level demands is kept for
        // the owner.
        Assert.DoesNotContain("PARAM_REQ_LV 2", Tip(tower, ownerSide: true, owner: false));

        var camp = new FortressStructureTipInput { NameKey = "Camp", Headquarters = true, HeadquartersGuild = "Foxes", HasNext = true, MaxHp = 10, Hp = 4 };
        Assert.Equal(5, Tip(camp, ownerSide: false, owner: false).Count());

        // Just two keys have a text here. The others come back null and show up as the key itself,
        // which lets the test see which line is which. The time is split as 125 = 2 * 60 + 5.
        static IEnumerable<string> Tip(FortressStructureTipInput of, bool ownerSide, bool owner) =>
            FortressMapRules.StructureTooltip(of, ownerSide, owner, "Foxes", static key => key switch { "UIIT_STT_RANK" => "step %d", "UIIT_STT_FORT_BATTLEAIDE_UPGRADE_TIME" => "%d:%d", _ => null })
                .Select(static line => line.Text);
    }

    [Fact]
    public void DamageChangesTheLook()
    {
        var looks = StructureLooksTable.Parse(
        [
            "#EFFECT\t2\tnobody.efp\t0\t0\t0\t0\t1\t0", "#TARGET\tTOWER", "#BSR\t0\twhole.bsr", "#BSR\t1\tdamaged.bsr", "#BSR\t2\truins.bsr", "#BSR\t3\tnever.bsr",
            "#SOUND\t1\tCRACK.WAV\t1", "#SOUND\t2\tFall.wav\t0", "#EFFECT\t2\tsmoke.efp\t1.5\t2\t-3\t90\t1\t0", "#EFFECT\t2\tworse.efp\t0\t0\t0\t0\t0\t1",
            "#EFFECT\t2\tbetter.efp\t0\t0\t0\t0\t0\t2", "#EFFECT\t4\tfire.efp\t0\t0\t0\t0\t1\t3",
        ], static code => code == "TOWER" ? 5u : 0).Get(5)!;
        // The effect ahead of the first #TARGET belongs to no structure and is dropped, so smoke
        // comes first.
        Assert.Equal(new("smoke.efp", 1.5f, 2, -3, true, StructureLooksEmit.Always), looks.Effects[2][0]);

        var state = new StructureLooksState();
        Assert.Equal("whole.bsr | - | False | ", Look(100));
        Assert.Equal("damaged.bsr | crack.wav | True | smoke.efp", Look(50));
        // The same points again change nothing, so the running effects are left alone.
        Assert.False(state.Step(looks, 50, 100, 0).EffectsCleared);
        Assert.Equal("- | - | False | fire.efp", Look(20));
        // better.efp plays because the points rise from 20 to 50. It did not play when they first
        // fell to 50.
        Assert.Equal("- | - | False | smoke.efp better.efp", Look(50));
        // The destroyed bit overrules the points: 50 of 100 would still be the damaged model.
        Assert.Equal("ruins.bsr | fall.wav | False | ", Look(50, FortressAttackRules.StateDestroyed));
        // The damaged model starts at 60 percent, that value included.
        Assert.Equal([0, 1], new uint[] { 61, 60 }.Select(static hp => StructureLooksState.ModelStageOf(hp, 100, 0)));

        // Each call moves the shared state on, so the result tells what changed since the last
        // one. A dash means that the model stays or that there is no sound.
        string Look(uint hp, ushort bits = 0)
        {
            var step = state.Step(looks, hp, 100, bits);
            return $"{step.ModelPath ?? "-"} | {step.Sound ?? "-"} | {step.Shake} | {string.Join(' ', step.Play.Select(static effect => effect.Path))}";
        }
    }
}
