/*
 * Turns gains of experience and berserk points into orbs that their source owes, and runs the
 * berserk gauge from the server's packets. A gain goes to flight.Owe first; flight.Release lets
 * the orbs go, at once through ReleaseFromLiving for some sources, otherwise when the source's
 * death motion ends or it leaves. The counter is shared with the flight: SetVuve sets its target
 * here, and orbs that land are credited to it there.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Berserk points as the server counts them, and the orbs that fly for them and for experience. How the gauge looks stands in MiniInfoBerserk.
public sealed partial class MiniInfoController
{
    readonly VuveCounter vuve = new();
    readonly MiniInfoVuveFlight flight;

    /// <summary>Seconds that an item adds to being berserk.</summary>
    uint berserkBonus;

    /// <param name="level">The player's level after the gain.</param>
    public void ExpGained(ExpGain gain, byte level)
    {
        if (OrbSource(gain.SourceUid) is not { } source)
            return;
        flight.Owe(source.UniqueId, VuveKinds.Exp, VuveKinds.ExpOrbs(gain.Exp, OrbExp(level)));
        flight.Owe(source.UniqueId, VuveKinds.SkillExp, VuveKinds.SkillExpOrbs(gain.SkillExp));
        ReleaseFromLiving(source);
    }

    /// <summary>Releases an entity's orbs before it goes.</summary>
    public void EntityLeaving(ZyrEntity entity, bool worldClearing) => flight.Release(entity, Me, worldClearing);

    void OnPetExp(uint pet, long exp, uint sourceUid, byte petLevel)
    {
        if (OrbSource(sourceUid) is not { } source)
            return;
        flight.Owe(source.UniqueId, VuveKinds.PetExp, VuveKinds.PetExpOrbs(exp, OrbExp(petLevel)), pet);
        ReleaseFromLiving(source);
    }

    void OnDieMotionEnded(ZyrEntity entity) => flight.Release(entity, Me, worldClearing: false);

    void OnPoints(Packet packet)
    {
        if (World.Me is not { } me || !StateProtocol.ReadPoints(packet, out var kind, out var value, out var sourceUid))
            return;
        // Stat points are only stored: ShowCharacter notices the difference on the next Tick and
        // draws it.
        if (kind == StateProtocol.PointsStat)
            me.StatPoints = value;
        else
            SetVuve(me, (byte)value, OrbSource(sourceUid));
    }

    void SetVuve(MyCharacter me, byte value, ZyrEntity? source)
    {
        var change = BerserkTime.Classify(value, vuve, source != null);
        // Taken from the old target, so it must come before the next line overwrites it: a target
        // of 2 and a new value of 4 make 2 orbs.
        var gained = value - vuve.Target;
        vuve.Target = me.VuveCount = value;
        switch (change)
        {
            // Nothing is drawn yet, because the gauge rises as the orbs land. This case relies on
            // Classify giving Fly only when it was told that there is a source.
            case BerserkTime.Change.Fly:
                flight.Owe(source!.UniqueId, VuveKinds.Berserk, gained);
                ReleaseFromLiving(source);
                break;
            case BerserkTime.Change.Show:
                // Orbs still in the air or owed would be credited on top of the value shown next,
                // so they go first.
                flight.ResetBerserk();
                info.SetVuve((byte)vuve.Show(value));
                break;
            default:
                info.SetVuve((byte)vuve.Show(0));
                break;
        }
    }

    void OnState(Packet packet)
    {
        if (World.Me is not { } me || !BerserkRules.ReadBodyState(packet, out var uid, out var state, out _) || uid != me.UniqueId)
            return;
        if (state != BerserkRules.Berserk)
        {
            info.EndBerserk();
            return;
        }
        vuve.Show(0);
        var stones = BerserkTime.StoneSeconds(World.Inventory?.Slots, id => World.Data?.Skills?.Get(id));
        // The step is capped before the cast, which would otherwise wrap for long times.
        info.StartBerserk((int)Math.Min(int.MaxValue, BerserkTime.StepMs(berserkBonus, stones)));
    }

    void OnItemEffect(Packet packet)
    {
        // The bonus is only read when OnState starts the berserk gauge, so an item that comes
        // later doesn't stretch a gauge that already runs.
        if (BerserkTime.ReadEffect(packet, out _, out var code, out var value, out var time) && code == BerserkTime.VuveTimeCode && time > 0)
            berserkBonus = value;
    }

    void OnItemEffectEnd(Packet packet)
    {
        if (BerserkTime.ReadEffectEnd(packet, out _, out var code) && code == BerserkTime.VuveTimeCode)
            berserkBonus = 0;
    }

    long OrbExp(int level) => World.Data?.Levels.OrbExp(level) ?? 0;

    /// <summary>Orbs come from people and creatures only.</summary>
    ZyrEntity? OrbSource(uint uid) => uid != 0 && World.Find(uid) is { Gone: false } source && ZyrEntity.IsCharacterKind(source.Kind) ? source : null;

    // All others let go of their orbs when they have died or leave.
    void ReleaseFromLiving(ZyrEntity source)
    {
        if (source.Kind is SpawnKind.Npc or SpawnKind.Guard || source == Me)
            flight.Release(source, Me, worldClearing: false);
    }
}
