/*
 * Checks the texts about item options and the rules for adding options to avatar items. The texts
 * come from comparing an item before and after a stone was used, so most cases build two swords
 * with With and pass them through Told. Two small game tables are written to a temporary folder
 * and loaded once for the class. Lookups mostly return the key itself, so expected lines show
 * which text was asked for rather than its wording.
 */
using System.Text;
using ZyrMobile.Tests.Core.Files;
using static ZyrMobile.Tests.Core.Net.Alchemy.Workshop;

namespace ZyrMobile.Tests.Core.Net.Alchemy;

/// <summary>What stones and NPCs do to the options of items.</summary>
public sealed class MagicOptionTests
{
    /// <summary>
    /// These are the ids of the rows that Load writes to magicoption.txt, and the two have to stay
    /// in step.
    /// </summary>
    const uint Str = 1, Repair = 2, Durability = 3, Weakness = 4;

    static readonly (ItemTooltipData Tooltip, MagicOptionAssignTable Assign) Tables = Load();

    [Theory]
    [InlineData("MATTR_STR", 0, 5, "new Sword: PARAM_STR 5 PARAM_INCREASE")]
    [InlineData("MATTR_STR", 3, 5, "Sword: PARAM_STR 3 -> 5")]
    [InlineData("MATTR_LUCK", 3, 5, "beside Sword: PARAM_STR 3 -> 5")]
    public void AStonesOptionIsNewOrRaised(string stone, uint old, uint now, string told) => Assert.Equal([told], Told(stone, With(Str, old), With(Str, now)));

    [Fact]
    public void TheStonesOwnStatComesLast()
    {
        ZyrItem before = With(Repair, 3), after = With(Repair, 4);
        // Each stat takes five bits, and 31 is the top of its range. Durability, in the lowest
        // bits, goes from 10 to 20. Attack starts at bit 35 and lifts only its lower end, from 10
        // to 12, as its upper range is 20 to 20.
        after.Variance = 31 | 31ul << 35; // the best durability and physical attack
        // Stats come before options, and the stone's own stat comes after the others. The repair
        // option is shown one lower than stored, so 3 to 4 reads 2 -> 3.
        Assert.Equal(["beside Sword: PARAM_DUR 10 -> 20", "Sword: PARAM_PA (10 ~ 20) -> (12 ~ 20)", "Sword: PARAM_REPAIR 2 -> 3"], Told("NATTR_PA", before, after));
    }

    [Theory]
    [InlineData("MATTR_STR_SET", "+", "Force +5")]
    [InlineData("MATTR_RESIST_BURN", "+", "Burn -5%")]
    [InlineData("MATTR_DUR", "-", "Durability -5%")]
    public void ItemsSayWhatTheirOptionsDo(string name, string sign, string told) =>
        Assert.Equal(told, MagicOptionText.Text(new(1, name, sign, 0, 0, 0), 5, static key => key == "PARAM_STR" ? "Force" : null));

    [Theory]
    [InlineData("NATTR_MAR", "PARAM_MR")]
    [InlineData("MATTR_RESIST_BURN", "PARAM_BU")]
    [InlineData("SN_A_SWORD_DESC", null)]
    public void AStoneSaysWhatItGives(string stone, string? told) => Assert.Equal(told, StoneOutcomeText.Gift(stone, static key => key));

    [Fact]
    public void AnAvatarItemTakesSoManyOptions()
    {
        var hat = Item(Hat);
        hat.MagParams.Add(new(Weakness, 1));
        hat.MagParams.Add(new(Str, 1));
        Assert.Equal("Hat - Left: 2 pieces", AvatarMagicProtocol.HeaderText(hat, Tables.Tooltip.Options, static key => key switch
        {
            "UIIT_STT_MIRELMALL_HAT" => "Hat", "UIIT_STT_AVATAR_MAGICOPTION_ADD_COUNT" => "Left", _ => " pieces",
        }));
        // The hat takes four options. With two places left only those it doesn't have yet are
        // offered, so strength is missing; with one left, repeats are allowed too.
        Assert.Equal(["MATTR_DUR"], Names());
        hat.MagParams.Add(new(Durability, 1));
        Assert.Equal(["MATTR_STR", "MATTR_DUR"], Names()); // room for one more of any
        hat.MagParams.Add(new(Str, 1));
        Assert.Empty(Names());
        Assert.False(AvatarMagicProtocol.CanGrant(hat, Tables.Tooltip.Options));

        // The slot, then the option name after its two-byte length.
        Assert.Equal([20, 2, 0, (byte)'A', (byte)'B'], AvatarMagicProtocol.Grant(20, "AB").Bytes());
        Assert.Equal(new(AvatarMagicAnswerKind.Error, ErrorCode: 6), AvatarMagicProtocol.ReadAnswer(Received.Of(0x34AA, 2, 6, 0), Game));
        // The 13 zeros cover the plus, variance and durability; after them come no options and two
        // empty binding groups.
        var granted = AvatarMagicProtocol.ReadAnswer(Received.Of(0x34AA, [1, 1, 20, 0, 0, 0, 0, (byte)Hat, 0, 0, 0, .. new byte[13], 0, 1, 0, 2, 0]), Game);
        Assert.Equal((20, Hat), (granted.Slot, granted.Item!.RefItemId));

        IEnumerable<string> Names() => AvatarMagicProtocol.Candidates(hat, Tables.Assign, Tables.Tooltip.Options).Select(static option => option.Name);
    }

    static ZyrItem With(uint option, uint value)
    {
        var sword = Item(Sword);
        var stats = new ItemStatRange[Enum.GetValues<ItemStat>().Length];
        (stats[(int)ItemStat.Durability], stats[(int)ItemStat.PhyAttackMin], stats[(int)ItemStat.PhyAttackMax]) = (new(10, 20, 0), new(10, 12, 0), new(20, 20, 0));
        // The sword gets a reference of its own, so the shared one isn't changed for other tests.
        sword.Ref = new() { Id = Sword, Type = sword.Ref!.Type, Item = new() { Stats = stats } };
        if (value > 0)
            sword.MagParams.Add(new(option, value));
        return sword;
    }

    static List<string> Told(string stone, ZyrItem before, ZyrItem after)
    {
        var told = new List<string>();
        // Only the three message patterns are given; any other key comes back unchanged.
        StoneOutcomeText.Messages(stone, before, after, "Sword", "Sword", Tables.Tooltip, static key => key switch
        {
            StoneOutcomeText.AppendKey => "new %s: %s", StoneOutcomeText.ChangeKey => "%s: %s %s", StoneOutcomeText.AssimilationKey => "beside %s: %s %s", _ => key,
        }, told);
        return told;
    }

    static (ItemTooltipData, MagicOptionAssignTable) Load()
    {
        using var root = new TempFolder();
        // The directory constant uses backslashes, which wouldn't separate folders on every
        // system.
        var folder = Directory.CreateDirectory(Path.Combine(root.Path, "Media", RefObjectTable.TextDataDir.Replace('\\', '/'))).FullName;
        File.WriteAllText(Path.Combine(folder, "magicoption.txt"), "1\t1\tMATTR_STR\t+\t0\t0\t2\n1\t2\tMATTR_REPAIR\t+\t0\t0\t0\n1\t3\tMATTR_DUR\t+\t0\t0\t5\n1\t4\tMATTR_HP\t-\t0\t0\t9\n", Encoding.Unicode);
        File.WriteAllText(Path.Combine(folder, "magicoptionassign.txt"), "1\t13\t1\tMATTR_STR\tMATTR_DUR\n", Encoding.Unicode);
        // Declared after the folder, so the files are closed before the folder is disposed.
        using var files = GameFileSystem.Open(root.Path);
        return (ItemTooltipData.Load(files), MagicOptionAssignTable.Load(files));
    }
}
