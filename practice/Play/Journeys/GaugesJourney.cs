/*
 * Tells the client made-up states from the practice server and checks that the pictures follow. A
 * Gauge names a control and builds the message for a share of it; Follow shows it full, empty and
 * half, and compares the three pictures. Marks and counts only have to differ between there and
 * not there. Try gathers failures in one list, so that a single run names them all, and Go throws
 * only at the end. The groups of gauges need more and more around him, such as a party, a wolf and
 * a target, so their order in Go matters.
 */
using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Stage.Game.Options;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>Another gauge is a line in the table of its window: what it shows, its control, and how a server tells a share of it.</summary>
public sealed class GaugesJourney : Journey
{
    /// <summary>A pixel of a small gauge is a few percent.</summary>
    const float Exact = 0.08f;

    /// <summary>Of a mark's place at least this share changes when it comes; less is hidden by something.</summary>
    const float LeastMark = 0.35f;

    /// <summary>The kind of points that pay for skills, in <see cref="StateProtocol.Points"/>.</summary>
    const byte SkillPoints = 2;

    public override string Name => "gauges";
    public override string Shows => "each gauge, count and mark of state goes from full to half and empty, and its picture follows";
    public override string Servers => "Pets, Wolves=1, News=0, MarketDay=0";

    static WorldServices World => WorldSteps.World!.Services;

    /// <summary>
    /// The builders run when a share is told and not when the table is made, so the table can exist
    /// before there is a world.
    /// </summary>
    static readonly Gauge[] ofHimself =
    [
        new("his health", "GDR_PMI_GAUGE_HP", static share => Health(World.Me!.UniqueId, MyHealth, share)),
        new("his mana", "GDR_PMI_GAUGE_MP", static share => Mana(share)),
        new("his experience", "Exp gauge", static share => Experience(share)),
        new("his health over his head", "GDR_QS_HP", static share => Health(World.Me!.UniqueId, MyHealth, share)),
        new("his mana over his head", "GDR_QS_MP", static share => Mana(share)),
    ];

    /// <summary>
    /// These need a chosen target, his tame wolf and a party with the neighbour, all of which Go
    /// arranges before it uses them.
    /// </summary>
    static readonly Gauge[] ofOthers =
    [
        new("his target's health", "GDR_TWSM_GAUGE_HPGAUGE", static share => Health(World.Target!.UniqueId, World.Target.MaxHp, share)),
        new("his wolf's health", "GDR_PET_MINI_GAUGE_HP", static share => Health(Wolf, TameWolf.MostHealth, share)),
        new("his wolf's hunger", "GDR_PET_MINI_GAUGE_HGP", static share => Hunger(share)),
        new("his wolf's health below its face", "GDR_COSSTAT_HP", static share => Health(Wolf, TameWolf.MostHealth, share)),
        new("his wolf's hunger below its face", "GDR_COSSTAT_SGAUGE", static share => Hunger(share)),
        new("his fellow's health", "GDR_QPS_GAUGE_HP", static share => Member(Names.People.Neighbour, share, 1)),
        new("his fellow's mana", "GDR_QPS_GAUGE_MP", static share => Member(Names.People.Neighbour, 1, share)),
    ];

    /// <summary>
    /// The key opens the window before its gauges are looked at, and closes it again afterwards.
    /// </summary>
    static readonly (Key Window, Gauge[] Gauges)[] inWindows =
    [
        (Key.C,
        [
            new("his health on his page", "GDR_PI_GAUGE_HPGAUGE", static share => Health(World.Me!.UniqueId, MyHealth, share)),
            new("his mana on his page", "GDR_PI_GAUGE_MPGAUGE", static share => Mana(share)),
        ]),
        (Key.Insert,
        [
            new("his wolf's health in its window", "GDR_COS_INFO_HP_GAUGE", static share => Health(Wolf, TameWolf.MostHealth, share)),
            new("his wolf's hunger in its window", "GDR_COS_INFO_HGP_GAUGE", static share => Hunger(share)),
        ]),
        (Key.P,
        [
            new("his health on the party's page", "GDR_PTYSLOT_GAUGE_HPGAUGE", static share => Health(World.Me!.UniqueId, MyHealth, share)),
            new("his mana on the party's page", "GDR_PTYSLOT_GAUGE_MPGAUGE", static share => Mana(share)),
        ]),
    ];

    /// <summary>Each comes, is seen, and goes.</summary>
    static readonly Gauge[] marks =
    [
        .. Enumerable.Range(1, StateProtocol.MaxVuve).Select(static points =>
            new Gauge($"{points} points for his rage", $"GDR_PMI_ORB{StateProtocol.MaxVuve + 1 - points}", share => Rage(points - 1 + (int)share))),
        new("that he is a murderer", "GDR_PMI_PK", static share => (StateProtocol.PkPenalty, [(uint)share * 300])),
        new("that he may spend points", "GDR_PMI_BTN_STATUP", static share => (StateProtocol.Points, [StateProtocol.PointsStat, (ushort)share])),
    ];

    /// <summary>
    /// It goes from no gold to 88,888,888. Thin digits change little of their field, which is why
    /// 5% is enough here instead of the usual 35%.
    /// </summary>
    static readonly Gauge[] counts =
    [
        new("how much gold he has", "GDR_INVENTORY_STA_MONEY", static share => (StateProtocol.Points, [(byte)1, (ulong)(share * 88_888_888), (byte)0]), Least: 0.05f),
    ];

    /// <summary>What he uses is shaded until it can be used again: its place, the key, and the skill.</summary>
    static readonly (string What, string Place, Key Use, uint Skill)[] coolDowns = [("haste", "Skill6", Key.D6, Names.Skills.Haste)];

    /// <summary>
    /// The most he can have, not what he has now, because the builders take a share of it.
    /// </summary>
    static uint MyHealth => VillageSteps.MyHealth.Most;
    /// <summary>
    /// Looked up at each use, and it throws if no tame wolf is near.
    /// </summary>
    static uint Wolf => VillageSteps.Nearest(Names.Objects.TameWolf)!.UniqueId;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // Filled by Try through the whole journey and read once at the end.
        var wrong = new List<string>();
        // Warnings blink over what they warn of.
        await Warn(false);
        await Follow(player, ofHimself, wrong);
        // Done with the real skill, so this depends on the server's answer and on time passing,
        // unlike the gauges, which are simply told.
        foreach (var (what, place, use, skill) in coolDowns)
            await Try(player, $"how {what} cools down", () => CoolDown(player, place, use, skill), wrong);
        // What comes back by itself would tell other figures.
        player.Practice.Servers.Refresh();

        await player.JoinNeighbour();
        await player.Call(Names.Objects.Collar, Names.Objects.TameWolf);
        var prey = await player.Spot(Names.Objects.Wolf, "a hill wolf");
        // The target must be set before ofOthers is followed, as its first gauge reads
        // World.Target.
        World.Select(prey.UniqueId);
        await player.Until(() => World.Target == prey, "a hill wolf is chosen");
        await player.Pause(1);
        await Follow(player, ofOthers, wrong);
        foreach (var (key, gauges) in inWindows)
        {
            await player.Press(key);
            await Follow(player, gauges, wrong);
            await player.Press(key);
        }

        await player.Press(Key.I);
        // As a count it is checked like a mark: a number has no half that could be measured.
        await Follow(player, counts, wrong, isMark: true);
        await player.Press(Key.I);

        // Both are brought to a tenth while the warnings are still off. What then changes within
        // SeeChange comes from the warning and not from the gauge going down.
        Tell(player, Health(World.Me!.UniqueId, MyHealth, 0.1f));
        Tell(player, Mana(0.1f));
        await player.Pause(0.3);
        await Try(player, "that his health is low", () => player.SeeChange("GDR_PMI_GAUGE_HP", () => Warn(true), "it lights up", 0.3f), wrong);
        World.Send(ChatProtocol.Say(ChatType.Private, 0, "let me lead", Names.People.Neighbour));
        await player.See("GDR_PMI_PARTY_LEADER");
        await Follow(player, marks, wrong, isMark: true);
        // Anything that was wrong fails the journey here, after all the gauges have had their
        // turn.
        if (wrong.Count > 0)
            throw new InvalidOperationException($"pictures that don't follow:\n{string.Join("\n", wrong)}");

        static Task Warn(bool on)
        {
            // Both warnings are switched together, since health and mana are both low when they
            // are wanted.
            ZyrOptions.Current[GameIndex.HpWarning] = ZyrOptions.Current[GameIndex.MpWarning] = on;
            return Task.CompletedTask;
        }
    }

    static async Task Follow(Player player, IEnumerable<Gauge> gauges, List<string> wrong, bool isMark = false)
    {
        // A gauge that fails is left at whatever share it was last told; the next one starts by
        // telling its own full share.
        foreach (var gauge in gauges)
            await Try(player, gauge.What, () => Follow(player, gauge, isMark), wrong);
    }

    /// <summary>One that is wrong doesn't keep the others from being looked at.</summary>
    static async Task Try(Player player, string what, Func<Task> follow, List<string> wrong)
    {
        // Only a failed check or a wait that ran out counts as a wrong picture. Any other
        // exception ends the journey at once.
        try
        {
            await follow();
            player.Say($"see {what}");
        }
        catch (Exception failure) when (failure is InvalidOperationException or TimeoutException)
        {
            await player.Picture("wrong");
            wrong.Add($"{what}: {failure.Message}");
        }
    }

    static async Task Follow(Player player, Gauge gauge, bool isMark)
    {
        // Some gauges are cut by making them narrower: the place is that of the full one.
        await Bring(1);
        var place = (await player.See(gauge.Control)).ScreenArea;
        var full = await player.Look(place, withWorld: false);
        // The same place is looked at again, even if the control has become narrower or vanished.
        await Bring(0);
        var empty = await player.Look(place, withWorld: false);
        if (isMark)
        {
            // A mark that is hidden or never drawn gives two nearly equal pictures, and so too
            // small a change.
            if (full.ChangeFrom(empty) is var change && change < gauge.Least)
                throw new InvalidOperationException($"it comes and goes, and {change:P0} of its place changes");
            return;
        }
        await Bring(0.5f);
        // Half is measured between this gauge's own empty and full pictures, so no colours need to
        // be known.
        CheckShare(await player.Look(place, withWorld: false), empty, full, 0.5f);

        // It returns only when the client has dealt with the message, so a look right after it
        // sees the new state.
        async Task Bring(float share)
        {
            Tell(player, gauge.Told(share));
            await Heard(player);
        }
    }

    /// <summary>However slow the line is: what is told last comes last, and shows nowhere.</summary>
    static async Task Heard(Player player)
    {
        var me = World.Me!;
        // One more than he has now is a figure that he can't have yet. From 4 it goes to 5, and
        // when 5 arrives, the message sent before it has arrived, too.
        var last = me.SkillPoints + 1;
        Tell(player, (StateProtocol.Points, [SkillPoints, last, (byte)0]));
        // If patience runs out the loop ends without an exception, and the look that follows
        // judges what is there.
        for (var end = Clock.Real + Player.Patience; me.SkillPoints != last && Clock.Real < end;)
            await player.Frames(1);
        // A little longer, so that the picture can catch up with the state.
        await player.Pause(0.3);
    }

    static async Task CoolDown(Player player, string control, Key use, uint id)
    {
        var skill = World.Data!.Skills!.Get(id);
        var place = (await player.See(control)).ScreenArea;
        // Taken before use, as the picture without any shade; it serves as the empty one in the
        // comparison below.
        var ready = await player.Look(place, withWorld: false);
        await player.Press(use);
        // Using a skill doesn't start its time at once, so this waits until some of it is counted.
        await player.Until(() => Left() > 0, "it cools down");
        var (full, most) = await Shade();
        await player.Until(() => Left() <= 0.5f, "half of the time is over");
        var (half, left) = await Shade();
        // The first shade is already a little less than full, so the share is taken relative to
        // it: 0.48 left after 0.96 should look like a half.
        CheckShare(half, ready, full, left / most);
        await player.Until(() => Left() == 0, "it can be used again");
        // At the end no shade may remain, apart from the same 8% that gauges are allowed.
        if ((await player.Look(place, withWorld: false)).ChangeFrom(ready) is var change && change > Exact)
            throw new InvalidOperationException($"{change:P0} of its place is still another when it can be used again");

        // What is left as a share from 1 down to 0, taken at the moment of asking.
        float Left() => World.CoolTimes.Fraction(skill, null, Clock.Real);

        // Time goes on while a slow machine draws: what was left when it began to counts.
        async Task<(Glimpse Seen, float Left)> Shade()
        {
            var drawn = 0f;
            // It runs at each layout during the look and overwrites the figure, so the last layout
            // before the picture counts.
            void Take() => drawn = Left();
            player.Host.LayingOut += Take;
            var seen = await player.Look(place, withWorld: false);
            player.Host.LayingOut -= Take;
            return (seen, drawn);
        }
    }

    static void CheckShare(Glimpse seen, Glimpse empty, Glimpse full, float share)
    {
        // For a share of 50%, 55% is near enough and 60% is not, as the limit is 8 points either
        // way.
        if (seen.ShareBetween(empty, full) is var shown && MathF.Abs(shown - share) > Exact)
            throw new InvalidOperationException($"{share:P0} of it looks like {shown:P0}");
    }

    /// <summary>
    /// The fields are boxed with their exact types, so casts such as (ushort) and (byte) in the
    /// builders below are part of the message and must stay.
    /// </summary>
    static void Tell(Player player, (ushort Opcode, object[] Fields) news) => player.Practice.Servers.Say(news.Opcode, news.Fields);

    /// <summary>
    /// The byte before the amount says what is told: 1 for health here, 2 for mana in the next one.
    /// Health is sent as an amount, so half of 300 is 150.
    /// </summary>
    static (ushort, object[]) Health(uint whose, uint most, float share) => (CombatProtocol.Vitals, [whose, (ushort)1, (byte)1, (uint)(share * most)]);
    /// <summary>
    /// His full mana is taken to be 200, so a tenth is told as 20. If the practice character had
    /// another figure, the share would be wrong.
    /// </summary>
    static (ushort, object[]) Mana(float share) => (CombatProtocol.Vitals, [World.Me!.UniqueId, (ushort)1, (byte)2, (uint)(share * 200)]);
    static (ushort, object[]) Hunger(float share) => (CosProtocol.Update, [Wolf, (byte)CosChange.Hgp, (ushort)(share * CosInfo.FullHgp)]);

    /// <summary>One point less than the next level takes is full.</summary>
    static (ushort, object[]) Experience(float share)
    {
        // The message carries the difference and not the new total. If a level takes 1000 and he
        // has 300, half means 499, and 199 is sent. Going down makes the difference negative; in
        // C#'s default unchecked context the cast to ulong keeps its bits.
        var me = World.Me!;
        var goal = (long)(share * (ObjectTables.ExperienceOf(me.Level) - 1));
        return (ExpProtocol.Update, [0u, (ulong)(goal - (long)me.Exp), 0ul, (byte)0]);
    }

    /// <summary>Health of the living comes in ninths and one more, mana in tenths.</summary>
    static (ushort, object[]) Member(string name, float health, float mana)
    {
        // Both shares go into one byte, health in the low four bits and mana in the high ones.
        // Full is 10 and 10, which makes 170; half health with full mana is 5 and 10, which makes
        // 165. No health at all is still sent as 1. The name must belong to somebody in the party.
        var member = World.Models.Party.FindByName(name)!;
        return (PartyProtocol.Update, [(byte)PartyChange.Changed, member.Id, (byte)PartyFields.Vitals, (byte)((int)(1 + 9 * health) | (int)(10 * mana) << 4)]);
    }

    /// <summary>
    /// The marks ask for one point fewer when empty: the third gets 3 and then 2, so that only its
    /// own orb should go out.
    /// </summary>
    static (ushort, object[]) Rage(int points) => (StateProtocol.Points, [StateProtocol.PointsVuve, (byte)points, 0u]);

    /// <param name="Told">What a server says when it is so full.</param>
    /// <param name="Least">Of a mark or count, the share of its place that changes.</param>
    sealed record Gauge(string What, string Control, Func<float, (ushort Opcode, object[] Fields)> Told, float Least = LeastMark);
}
