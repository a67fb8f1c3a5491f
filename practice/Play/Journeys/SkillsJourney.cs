using System.Globalization;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SkillsJourney : Journey
{
    // Their keys, as the practice character has them: each weapon has those that it is good for.
    const Key Slash = Key.D1, Ember = Key.D3, Guard = Key.D4, Mend = Key.D5, Haste = Key.D6, Stride = Key.D7;
    const Key Arrow = Key.D1;
    const Key Sword = Key.F1, Bow = Key.F2;

    public override string Name => "skills";
    public override string Shows => "each kind of skill: blow, spell, arrow, dash, healing, blessing, a buff and its end, and one that is refused";
    public override string Servers => "Wolves=3, Weapons";

    static ZyrBuffs Buffs => Scene.Current.First<ZyrWorld>()!.Services.Buffs!;
    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;
    static int Arrows => World.Inventory!.Get(InventoryProtocol.AmmoSlot)?.Stack ?? 0;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Slash);
        await player.See("Select a target first.");
        await player.Picture("refused");

        await player.Press(Key.C);
        var defence = await Defence(player);
        await player.Press(Key.C);

        // What he does for himself only delays his way.
        World.AutoPathTo(Names.Regions.Village + 1, 910, 1310);
        await player.Until(static () => World.AutoPathBusy && VillageSteps.Me.IsMoving, "he sets out");
        await Cast(player, Guard, "guard");
        await player.Until(static () => World.AutoPathBusy && VillageSteps.Me.IsMoving, "he goes on");
        World.AutoPathTo(Names.Regions.Village, 960, 1000);
        await player.Until(static () => World.AutoPathBusy && VillageSteps.Me.IsMoving, "he turns back");
        await Cast(player, Stride, "on-the-way");
        await player.Until(static () => !World.AutoPathBusy && Vector3.Distance(VillageSteps.Me.Position, World.ScenePosition(Names.Regions.Village, 960, 0, 1000)) < 60, "he comes home", 60);
        await player.Until(static () => Buffs.Board!.Count > 0, "the blessing has its icon");
        await player.Press(Key.C);
        if (await Defence(player) != defence + SkillTables.GuardDefence(1))
            throw new InvalidOperationException("The blessing promises more defence than he has");
        await player.Picture("guarded");
        await player.Press(Key.C);

        await Choose(player);
        await Cast(player, Slash, "blow");
        await player.LookFromTheSide(World.Target ?? VillageSteps.Me);
        await Cast(player, Ember, "spell");
        await player.Pause(0.4);
        await player.Picture("burning");

        await player.Press(Bow);
        await player.Until(static () => VillageSteps.Me.Equipment.Contains(Names.Objects.Bow), "he holds the bow");
        await player.Press(Key.I);
        await player.Pause(0.5);
        await player.PutInto(Names.Objects.Arrows, "GDR_EQUIP_SLOT_107");
        await player.Until(static () => Arrows == 50, "there are arrows beside it");
        await player.Press(Key.I);
        await player.Pause(0.5);
        await Choose(player);
        await Cast(player, Arrow, "arrow");
        await player.Until(static () => Arrows < 50, "one arrow is gone");
        await player.Press(Key.I);
        await player.Pause(0.5);
        await player.Picture("arrows");
        await player.PutInto(Names.Objects.Sword, "GDR_EQUIP_SLOT_106");
        await player.Until(static () => VillageSteps.Me.Equipment.Contains(Names.Objects.Sword), "he holds the sword again");
        await player.Press(Key.I);

        // The wolves that he struck may be dead, and his wounds healed.
        await player.Attack(await player.Spot(Names.Objects.Wolf, "a wolf that bites"));
        await player.Until(static () => VillageSteps.MyHealth is var (now, most) && now < most, "he is hurt");
        var hurt = VillageSteps.MyHealth.Now;
        await Cast(player, Mend, "healing");
        await player.Until(() => VillageSteps.MyHealth.Now > hurt, "it heals");

        var here = VillageSteps.Me.Position;
        await Cast(player, Stride, "dash");
        await player.Until(() => Vector3.Distance(VillageSteps.Me.Position, here) > 15, "he is elsewhere at once");

        var icons = Buffs.Board!.Count;
        await Cast(player, Haste, "buff");
        await player.Until(() => Buffs.Board.Count > icons, "the buff has its icon");

        // Its place counts down until he may use it again.
        var begun = World.MyCastsBegun;
        await player.Press(Haste);
        await player.Pause(1.5);
        await player.Picture("rests");
        if (World.MyCastsBegun != begun)
            throw new InvalidOperationException("A skill that still cools down was used");

        // A blessing that nobody wants ends by its own icon.
        await player.Tap("Buff");
        await player.Tap("Remove");
        await player.Until(() => Buffs.Board.Count < icons + 1, "the buff is gone");
        await player.Picture("ended");
    }

    static async Task<int> Defence(Player player) => int.Parse((await player.See("GDR_PI_TEXT_PHYDEF_DAT")).Owner.GetBelow<PcText>()!.Text, CultureInfo.InvariantCulture);

    static async Task Choose(Player player)
    {
        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Choose(wolf);
    }

    /// <summary>Presses a skill's key until its motion shows.</summary>
    static async Task Cast(Player player, Key key, string picture)
    {
        var begun = World.MyCastsBegun;
        await player.Press(key);
        await player.Until(() => World.MyCastsBegun > begun, $"{picture}: the cast begins");
        await player.Pause(0.35);
        await player.Picture(picture);
        await player.Until(static () => !ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), $"{picture}: it is done");
    }
}
