/*
 * Tries one kind of skill after another by its key and checks what each one changes: defence,
 * arrows, health, position or the icons of the buffs. Cast presses the key until MyCastsBegun
 * rises and returns when the motion is over, so the steps after it can look at the effect. Finish
 * gets rid of the present foe where it would disturb what follows. Slash and Arrow share a key, so
 * the weapon in his hand decides which of them it is.
 */
using System.Globalization;
using ZyrMobile.Data;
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
    /// <summary>
    /// An empty slot counts as 0 arrows.
    /// </summary>
    static int Arrows => World.Inventory!.Get(InventoryProtocol.AmmoSlot)?.Stack ?? 0;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // Nobody is chosen yet, which is why the blow is refused; this has to stay before the
        // first wolf.
        await player.Press(Slash);
        await player.See("Select a target first.");
        await player.Picture("refused");

        // Defence can be read only while the character's page is open. The same key opens and
        // closes it, so its presses come in pairs.
        await player.Press(Key.C);
        var defence = 0;
        await player.Until(() => (defence = Defence()) > 0, "he knows his defence");
        await player.Press(Key.C);

        await Cast(player, Guard, "guard");
        await player.Until(static () => Buffs.Board!.Count > 0, "the blessing has its icon");
        await player.Press(Key.C);
        // An exact sum: if the page said 40 before and GuardDefence(1) is 12, only 52 will do.
        await player.Until(() => Defence() == defence + SkillTables.GuardDefence(1), "he has as much more defence as the blessing promises");
        await player.Picture("guarded");
        await player.Press(Key.C);

        await Cast(player, Slash, "blow", atWolf: true);
        // The blow may have left him without a target; the camera then turns to himself.
        await player.LookFromTheSide(World.Target ?? VillageSteps.Me);
        await Cast(player, Ember, "spell", atWolf: true);
        await player.Picture("burning");
        // Whom he still fights would get the first arrow.
        await Finish(player);

        await player.Press(Bow);
        await player.Until(static () => VillageSteps.Me.Equipment.Contains(Names.Objects.Bow), "he holds the bow");
        await player.Press(Key.I);
        await player.Pause(0.5);
        await player.PutInto(Names.Objects.Arrows, "GDR_EQUIP_SLOT_107");
        // The full 50 have to be there first, as the wait after the shot takes anything below 50
        // for a spent arrow.
        await player.Until(static () => Arrows == 50, "there are arrows beside it");
        await player.Press(Key.I);
        await player.Pause(0.5);
        await Cast(player, Arrow, "arrow", atWolf: true);
        await player.Until(static () => Arrows < 50, "one arrow is gone");
        await player.Press(Key.I);
        await player.Picture("arrows");
        await player.Press(Key.I);
        await player.Press(Sword);
        await player.Until(static () => VillageSteps.Me.Equipment.Contains(Names.Objects.Sword), "he holds the sword again");

        // The wolves that he struck may be dead, and his wounds healed. Another one may fall before it bites.
        for (var wolves = 0; wolves < 4 && !IsHurt(); wolves++)
        {
            var wolf = await player.Spot(Names.Objects.Wolf, "a wolf that bites");
            await player.Attack(wolf);
            // Waits 10 at most, and less once he is hurt or this wolf is gone or dead, so that the
            // loop can go on to the next one.
            await player.Pause(10, unless: () => IsHurt() || wolf.Gone || wolf.Dead);
        }
        // The loop also ends after four wolves without a bite, and healing shows nothing on a man
        // who is unhurt.
        await player.Until(IsHurt, "he is hurt");
        // Its next bites would take what healing gives.
        await Finish(player);
        var hurt = VillageSteps.MyHealth.Now;
        await Cast(player, Mend, "healing");
        await player.Until(() => VillageSteps.MyHealth.Now > hurt, "it heals");

        var here = VillageSteps.Me.Position;
        await Cast(player, Stride, "dash");
        await player.Until(() => Vector3.Distance(VillageSteps.Me.Position, here) > 15, "he is elsewhere at once");

        const double hasteRests = 10;
        // Counted before the cast, since the guard's blessing may still have its icon there.
        var icons = Buffs.Board!.Count;
        // Taken before the cast, so the time measured from here is never shorter than the time the
        // skill has really rested.
        var hastened = Clock.Real;
        await Cast(player, Haste, "buff");
        await player.Until(() => Buffs.Board.Count > icons, "the buff has its icon");

        // Its place counts down until he may use it again.
        var begun = World.MyCastsBegun;
        await player.Press(Haste);
        // Whether the second press came early enough to be refused. After 6 seconds it did; after
        // 11 the skill may be ready again, and the check below is skipped.
        var rests = Clock.Real - hastened < hasteRests;
        await player.Pause(1.5);
        await player.Picture("rests");
        if (rests && World.MyCastsBegun != begun)
            throw new InvalidOperationException("A skill that still cools down was used");

        // A blessing that nobody wants ends by its own icon.
        await player.Tap("Buff");
        await player.Tap("Remove");
        // With one icon before the buff and two during it, this waits for one. Fewer will do as
        // well, so an older blessing that ends meanwhile doesn't matter.
        await player.Until(() => Buffs.Board.Count < icons + 1, "the buff is gone");
        await player.Picture("ended");
    }

    /// <summary>
    /// Does nothing if he has no foe. Otherwise he strikes until the foe is gone or dead, 30 times
    /// at most, and gets his chance to drink before each blow.
    /// </summary>
    static async Task Finish(Player player)
    {
        for (var blows = 0; blows < 30 && HasFoe; blows++)
        {
            await player.DrinkInTime();
            await player.Press(Slash);
            await player.Pause(1, unless: static () => !HasFoe);
        }
    }

    /// <summary>
    /// False without a target, too, because null matches no property pattern.
    /// </summary>
    static bool HasFoe => World.Target is { Gone: false, Dead: false, Kind: SpawnKind.Monster };

    static bool IsHurt() => VillageSteps.MyHealth is var (now, most) && now < most;

    /// <summary>As the character's page has it; 0 while it doesn't show.</summary>
    static int Defence() => int.TryParse(Finder.Find("GDR_PI_TEXT_PHYDEF_DAT")?.Owner.GetBelow<PcText>()?.Text, CultureInfo.InvariantCulture, out var defence) ? defence : 0;

    /// <summary>Presses a skill's key until its motion shows.</summary>
    /// <param name="atWolf">Another one, if he has none before him: the last one may have fallen.</param>
    static async Task Cast(Player player, Key key, string picture, bool atWolf = false)
    {
        // A key press alone doesn't prove a cast, but a higher count does: if it is 7 now, the
        // cast has begun at 8.
        var begun = World.MyCastsBegun;
        for (var tries = 0; tries < 5 && World.MyCastsBegun == begun; tries++)
        {
            // Asked again before each try, as the wolf may have died since the last one.
            if (atWolf && !HasFoe)
                await player.TryToChoose(await player.Spot(Names.Objects.Wolf, "a wolf"));
            await player.Press(key);
            // Waits up to 4 for the cast to begin and ends early when it does, so the key isn't
            // pressed again needlessly.
            await player.Pause(4, unless: () => World.MyCastsBegun > begun);
        }
        await player.Until(() => World.MyCastsBegun > begun, $"{picture}: the cast begins");
        await player.Picture(picture);
        // The next key would otherwise be pressed into a motion that is still running.
        await player.Until(static () => !ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId), $"{picture}: it is done");
    }
}
