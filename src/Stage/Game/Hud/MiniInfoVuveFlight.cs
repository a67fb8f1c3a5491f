/*
 * Keeps a ledger of orbs owed by each source and flies them once they are released. Owe adds to
 * the ledger, Release takes an entry out and launches its orbs, and Tick steers, moves and lands
 * them. Berserk points also run through the shared counter: they are pending from Owe on and are
 * credited when their orb lands, or at once when it can't fly.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Orbs that fly from a victim to the player, or to his pet: each stands for experience or a berserk point. A victim owes
/// them until its death is over.
/// </summary>
/// <param name="draw">Shows so many berserk points.</param>
/// <param name="find">Gives whoever has a unique id.</param>
sealed class MiniInfoVuveFlight(VuveCounter counter, Action<int> draw, Func<uint, ZyrEntity?> find)
{
    /// <summary>
    /// A source beyond the 64th is not recorded. With 64 orbs in the air, a further berserk orb is
    /// credited at once and the other kinds are dropped.
    /// </summary>
    const int MaxOrbs = 64, MaxSources = 64;
    const float NoBoneHeight = 10;
    const string SourceBone = "Bip01", TargetBone = "Bip01 Spine1";

    // By kind: see VuveKinds.
    static readonly string[] orbEffects = [@"battle\vuve_g.efp", @"battle\vuve_y.efp", @"battle\vuve_v.efp", @"battle\vuve_g.efp"];
    static readonly string[] arriveEffects =
        [@"battle\hwn_blue_indraft.efp", @"battle\hwn_red_indraft.efp", @"battle\hwn_violet_indraft.efp", @"battle\hwn_blue_indraft.efp"];

    readonly List<Orb> orbs = new(MaxOrbs);
    readonly Dictionary<uint, Owed> owed = [];

    public int Flying => orbs.Count;

    /// <param name="source">Whom they will leave.</param>
    /// <param name="pet">Whom the orbs of a pet's experience fly to.</param>
    public void Owe(uint source, int kind, int count, uint pet = 0)
    {
        if (source == 0 || count < 1 || kind is < 0 or >= VuveKinds.Count)
            return;
        if (!owed.TryGetValue(source, out var due))
        {
            // Leaves before Pending grows, so the counter never waits for orbs that nobody owes.
            if (owed.Count >= MaxSources)
                return;
            owed[source] = due = new();
        }
        // Stops at 255 instead of wrapping: 250 and 10 more give 255.
        due.Counts[kind] = (byte)Math.Min(byte.MaxValue, due.Counts[kind] + count);
        if (kind == VuveKinds.Berserk)
            counter.Pending = (byte)Math.Min(byte.MaxValue, counter.Pending + count);
        // One pet for each source: the latest gain decides where all of its pet orbs fly.
        if (kind == VuveKinds.PetExp)
            due.Pet = pet;
    }

    /// <summary>Lets fly what somebody owes.</summary>
    /// <param name="worldClearing">Everybody leaves at once: nothing flies.</param>
    public void Release(ZyrEntity source, ZyrEntity? me, bool worldClearing)
    {
        // The entry is taken out first, so a second release, as when a victim leaves after its
        // death motion, launches nothing. When the world clears, it is dropped without credit.
        if (!owed.Remove(source.UniqueId, out var due) || worldClearing)
            return;
        // At low effect quality no orbs fly. Berserk points still have to reach the gauge, while
        // the other kinds are only for show.
        if (ZyrOptions.EffectQuality <= OptionSet.EffectsHitsOnly)
        {
            Credit(due.Counts[VuveKinds.Berserk]);
            return;
        }
        var from = PointOn(source, SourceBone);
        for (var kind = 0; kind < VuveKinds.Count; kind++)
        {
            if (due.Counts[kind] == 0)
                continue;
            var isPets = kind == VuveKinds.PetExp;
            var target = isPets ? find(due.Pet) : me;
            if (isPets && !target.Lives())
                return;
            // Without a living player the orbs aim at their own start, so they still land and
            // their points are credited.
            var to = target.Lives() ? PointOn(target, TargetBone) : from;
            for (var i = 0; i < due.Counts[kind]; i++)
                Launch(kind, from, to, isPets ? due.Pet : 0);
        }
    }

    public void Tick(ZyrEntity? me)
    {
        for (var i = 0; i < orbs.Count; i++)
        {
            var orb = orbs[i];
            // An orb without a pet follows the player. When its target is gone it keeps the last
            // point it had and lands there.
            if ((orb.Pet != 0 ? find(orb.Pet) : me) is { Gone: false } target)
                orb.Motion.Target = PointOn(target, TargetBone);
            orb.Motion.Step((uint)Clock.DeltaMs);
            if (orb.Motion.State == VuveOrbMotion.Phase.Idle)
            {
                // The next orb slides into this place, so the index steps back to visit it too.
                orbs.RemoveAt(i--);
                Land(orb);
            }
            else if (orb.Effect.Lives())
                orb.Effect.Transform.Position = orb.Motion.Position;
        }
    }

    /// <summary>Drops everything that flies or is owed.</summary>
    public void Reset()
    {
        DropFlying();
        owed.Clear();
        counter.Pending = 0;
    }

    /// <summary>Drops what flies, and the berserk points that are owed.</summary>
    public void ResetBerserk()
    {
        DropFlying();
        foreach (var due in owed.Values)
            due.Counts[VuveKinds.Berserk] = 0;
        // Pending covers points in the air as well as owed ones, and both have just been dropped.
        counter.Pending = 0;
    }

    void Launch(int kind, Vector3 from, Vector3 to, uint pet)
    {
        if (orbs.Count < MaxOrbs)
            orbs.Add(new(VuveOrbMotion.Launch(from, to, ref ClientRand.Main), ZyrEffect.Play(orbEffects[kind], null, from, 1, loop: true, loopFromRoot: true), kind, pet));
        else if (kind == VuveKinds.Berserk)
            Credit(1);
    }

    void Land(Orb orb)
    {
        if (orb.Effect.Lives())
            orb.Effect.Owner.Destroy();
        if (orb.Kind == VuveKinds.Berserk)
            Credit(1);
        ZyrEffect.Play(arriveEffects[orb.Kind], null, orb.Motion.Position, 1, loop: false, loopFromRoot: false);
        ZyrAudio.Instance.PlaySound(InterfaceSounds.RageOrb, orb.Motion.Position);
    }

    void Credit(int count)
    {
        // Arrive says how many points to show now; at 0 the gauge stays as it is.
        if (counter.Arrive(count) is > 0 and var points)
            draw(points);
    }

    /// <summary>
    /// Bypasses Land, so nothing is credited and no arrival effect or sound plays.
    /// </summary>
    void DropFlying()
    {
        foreach (var orb in orbs)
            if (orb.Effect.Lives())
                orb.Effect.Owner.Destroy();
        orbs.Clear();
    }

    /// <summary>
    /// An entity without the bone gets a point 10 above its position.
    /// </summary>
    static Vector3 PointOn(ZyrEntity entity, string bone) =>
        ZyrProjectile.Bone(entity, bone)?.Transform.Position ?? entity.Position + new Vector3(0, NoBoneHeight, 0);

    sealed class Orb(VuveOrbMotion motion, ZyrEffect? effect, int kind, uint pet)
    {
        /// <summary>
        /// Stays a field because Tick sets its target and steps it in place; if the motion is a
        /// struct, a property would hand out a copy.
        /// </summary>
        public VuveOrbMotion Motion = motion;
        public ZyrEffect? Effect => effect;
        public int Kind => kind;
        public uint Pet => pet;
    }

    sealed class Owed
    {
        /// <summary>
        /// Indexed by kind, which Owe checks against the same count.
        /// </summary>
        public byte[] Counts { get; } = new byte[VuveKinds.Count];
        public uint Pet { get; set; }
    }
}
