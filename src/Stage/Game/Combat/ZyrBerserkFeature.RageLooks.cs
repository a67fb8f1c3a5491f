/*
 * Shows the body state of entities: a rage plays effect rows with sounds, lasting loops and put-on
 * looks, and a half seen body gets a lower opacity. Packets, spawns and console calls all come
 * together in Apply, which ends the old state before the new one begins. What is on show is kept
 * in the entity's ZyrBodyLook, so that it can be taken back later. Static callers reach the
 * feature through a field that is set while it is attached. A teleport takes the player's look off
 * and shows it again afterwards, and a replaced model gets its look anew.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Who rages and who is half seen, and how that looks. Without it everybody looks as usual.</summary>
public sealed class ZyrBerserkFeature : WorldFeature
{
    const int MostProjectiles = 8;

    /// <summary>
    /// Null while the feature is detached, which makes ConsoleState and Spawned do nothing.
    /// </summary>
    static ZyrBerserkFeature? current;

    CombatPresenter fx = null!;

    public static bool InBerserk(ZyrEntity? entity) => BodyState(entity) == BerserkRules.Berserk;

    /// <summary>As the server told it: 0 usual, 1 rage, 2 untouchable, 4 half seen.</summary>
    public static byte BodyState(ZyrEntity? entity) => ZyrBodyLook.Of(entity)?.State ?? 0;

    /// <summary>The size of a body that rage or a skill has changed.</summary>
    public static float? BaseScale(ZyrEntity? entity) => ZyrBodyLook.Of(entity)?.Size;

    /// <summary>How the blows of somebody look who rages.</summary>
    public static SkillAniSet? DecoOf(ZyrEntity? entity) => ZyrBodyLook.Of(entity)?.AniSet;

    /// <summary>Gives a body the colour and size of a row.</summary>
    /// <returns>Whether it has a colour.</returns>
    public static bool RowLooks(ZyrEntity entity, SkillEffectRow row)
    {
        // Size and colour are independent flags. A row that has only a size changes the body here
        // and still returns false below.
        if ((row.Script & SkillScriptFlags.CharScale) != 0)
            ZyrBodyLook.Add(entity).Grow(row);
        if ((row.Script & SkillScriptFlags.Mat) == 0)
            return false;
        StateTint(entity, row.MatFrom, row.MatTo, row.MatMs);
        return true;
    }

    /// <summary>Lets a body change between two colours, 0xRRGGBB.</summary>
    public static void StateTint(ZyrEntity entity, uint from, uint to, uint periodMs) => ZyrBodyLook.Add(entity).Colour(from, to, periodMs);
    public static void TintOff(ZyrEntity entity) => ZyrBodyLook.Of(entity)?.EndColour();

    /// <summary>Takes back the size that a row gave.</summary>
    public static void ScaleBack(ZyrEntity entity, SkillEffectRow row) => ZyrBodyLook.Of(entity)?.GrowBack([row], row.CharScaleSeconds);

    /// <summary>Somebody who has just appeared shows his state without its beginning.</summary>
    public static void Spawned(ZyrEntity entity, byte bodyState, byte vuveLevel) => ConsoleState(entity, vuveLevel, bodyState, link: 0);

    /// <summary>A state that no packet tells.</summary>
    /// <param name="vuveLevel">Null for the one that he has.</param>
    public static void ConsoleState(ZyrEntity entity, byte? vuveLevel, byte bodyState, byte link)
    {
        if (current == null || !entity.Lives())
            return;
        // The level goes first, because BeginRage picks its set from it.
        if (vuveLevel is { } level)
            SetVuveLevel(entity, level);
        // Taken as new, so a rage starts with its lasting rows and skips those of its start.
        current.Apply(entity, bodyState, link, isNew: true);
    }

    protected override void Attached()
    {
        fx = new(World, static _ => false);
        Observe(PkRules.State, OnState);
        Keep(World.OnSpawn(SpawnStep.Buffs, static (entity, record) =>
        {
            if (record.Kind != SpawnKind.Item)
                Spawned(entity, record.BodyState, record.VuveLevel);
        }));
        Observe(BerserkRules.VuveLevelUpdate, OnVuveLevel);
        Listen(() => World.TeleportStarted += ClearMine, () => World.TeleportStarted -= ClearMine);
        Listen(() => World.Teleported += ShowMine, () => World.Teleported -= ShowMine);
        Listen(() => ZyrEntity.ModelReplaced += OnModelReplaced, () => ZyrEntity.ModelReplaced -= OnModelReplaced);
        // Has to be set before ShowMine, which ends in ConsoleState and would return there at
        // once.
        current = this;
        ShowMine();
    }

    protected override void Detached()
    {
        current = null;
        // The player is cleared on his own as well. A second Clear of the same entity finds no
        // body look and returns.
        foreach (var entity in World.Entities)
            Clear(entity);
        ClearMine();
        fx.Attached = false;
    }

    void ShowMine()
    {
        if (World is { Me: { } me, Player: { Gone: false } player })
            Spawned(player, me.BodyState, me.VuveLevel);
    }

    void ClearMine() => Clear(World.Player);

    /// <summary>
    /// Takes everything off at once. Loops and looks go while the body still knows them, Reset
    /// gives back colour and size, and only then does the body leave its entity and get destroyed.
    /// With BodyLook null, the next Add makes a fresh one.
    /// </summary>
    void Clear(ZyrEntity? entity)
    {
        if (ZyrBodyLook.Of(entity) is not { } body)
            return;
        DropLoops(body);
        TakeOff(entity!, body);
        SeeThrough(entity!, false);
        body.Reset();
        entity!.Leave(body);
        body.Destroy();
        entity.BodyLook = null;
    }

    void OnState(Packet packet)
    {
        if (!BerserkRules.ReadBodyState(packet, out var uid, out var value, out var link) || World.Find(uid) is not { } entity)
            return;
        Apply(entity, value, link, isNew: false);
        // The player's screen flashes for any state but 0, also when Apply found nothing to
        // change.
        if (value != 0 && entity == World.Player)
            ZyrScreenFlash.White(World.HudRoot);
    }

    void OnVuveLevel(Packet packet)
    {
        if (BerserkRules.ReadVuveLevel(packet, out var uid, out var level) && World.Find(uid) is { } entity)
            SetVuveLevel(entity, level);
    }

    static void SetVuveLevel(ZyrEntity entity, byte level)
    {
        // Level 0 is what a new body look starts with, so none is made just to hold it.
        if (level != 0 || ZyrBodyLook.Of(entity) != null)
            ZyrBodyLook.Add(entity).VuveLevel = level;
    }

    /// <param name="isNew">He appeared like this.</param>
    void Apply(ZyrEntity entity, byte value, byte link, bool isNew)
    {
        var rages = value == BerserkRules.Berserk;
        // A repeated state changes nothing, except rage: that one ends and begins again, so that a
        // new link or level shows.
        if (BodyState(entity) == value && !rages)
            return;
        var body = ZyrBodyLook.Add(entity);
        // Runs while body.Set still names the old rage, since its rows are found through that.
        if (body.State == BerserkRules.Berserk)
            EndRage(entity, body);
        // Touches the opacity only when half seen begins or ends: 0 to 4 lowers it, 4 to 0 puts it
        // back to 1, 1 to 2 leaves it alone.
        if (body.State == BerserkRules.SeeThrough || value == BerserkRules.SeeThrough)
            SeeThrough(entity, value == BerserkRules.SeeThrough);
        (body.State, body.Link) = (value, rages ? link : (byte)0);
        if (rages)
            BeginRage(entity, body, isNew);
    }

    void BeginRage(ZyrEntity entity, ZyrBodyLook body, bool isNew)
    {
        // The starter may be among the senders, and ShowLink reads his State, so Apply stores the
        // state before it comes here.
        if (body.Link != 0)
            ShowLink(entity);
        // Has to come before PlayRows, which finds its rows by this name.
        body.Set = BerserkRules.StartSet(body.VuveLevel, body.Link);
        body.AniSet = fx.Effects?.AniSetFor(body.Set, null, null);
        // Somebody who appears raging skips the start. The rows that last follow in either case,
        // and their effects are collected in Loops to be ended later.
        if (!isNew)
            PlayRows(entity, body, SkillAniType.ActS, loops: null);
        PlayRows(entity, body, SkillAniType.ActL, body.Loops);
        body.Looks = ZyrSkillLooks.Put(World.Data, entity, body.Set);
    }

    /// <summary>
    /// Set is emptied last: the closing rows and the sizes to take back are both looked up through
    /// it.
    /// </summary>
    void EndRage(ZyrEntity entity, ZyrBodyLook body)
    {
        PlayRows(entity, body, SkillAniType.Deact, loops: null);
        TakeOff(entity, body);
        foreach (var loop in body.Loops)
            loop.Release();
        body.Loops.Clear();
        // The last sized row of the start or lasting phase tells how long the way back takes.
        // GrowBack forgets the sizes of this set only: if a skill gave 1.2 and the rage 1.3, the
        // body returns to 1.2 and not to its own size.
        if (RowsOf(body).FindLast(static row => row.Phase is SkillAniType.ActS or SkillAniType.ActL && (row.Script & SkillScriptFlags.CharScale) != 0) is { } sized)
            body.GrowBack(RowsOf(body), sized.CharScaleSeconds);
        body.EndColour();
        (body.Set, body.AniSet) = (null, null);
    }

    /// <param name="loops">Gets what lasts.</param>
    void PlayRows(ZyrEntity entity, ZyrBodyLook body, int phase, List<SkillCast.Tagged>? loops)
    {
        foreach (var row in RowsOf(body))
        {
            if (row.Phase != phase)
                continue;
            RowLooks(entity, row);
            CombatPresenter.RowSounds(row, entity.Position);
            Play(entity, row, loops);
        }
    }

    void Play(ZyrEntity entity, SkillEffectRow row, List<SkillCast.Tagged>? loops)
    {
        // A row that fails is logged, and the caller's loop goes on with the next one.
        try
        {
            fx.PlayOnCaster(row, null, entity, loops, castList: false);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] berserk row {row.Line}: {failure.Message}");
        }
    }

    /// <summary>Whoever shares the rage sends something to the one whose rage begins.</summary>
    void ShowLink(ZyrEntity starter)
    {
        if (fx.Effects is not { } effects || !effects.Rows.TryGetValue(BerserkRules.Vuve2LinkStart, out var rows))
            return;
        foreach (var entity in World.Entities)
            ShowLink(entity);
        ShowLink(World.Player);

        void ShowLink(ZyrEntity? member)
        {
            // Somebody without a body look has neither state nor level and sends nothing.
            if (member is not { Gone: false, Kind: SpawnKind.Player } || !World.IsPartyMember(member.Name)
                || ZyrBodyLook.Of(member) is not { } body || !BerserkRules.JoinsLinkStart(body.State, body.VuveLevel, member == starter))
                return;
            // Only the first entry of each phase is sent; an empty phase adds nothing.
            foreach (var phase in effects.Script(rows).Phases)
                foreach (var row in phase is [{ } first, ..] ? first.Rows : [])
                    Send(row, member, starter);
        }
    }

    void Send(SkillEffectRow row, ZyrEntity from, ZyrEntity to)
    {
        try
        {
            // A row that doesn't fly launches nothing but still sounds. A CreateCount of 0
            // launches one, 5 launches five and 20 launches eight.
            for (var i = 0; row.Flies && i < Math.Clamp(row.CreateCount, 1, MostProjectiles); i++)
                ZyrProjectile.Launch(from, to, row, null, null, fx.InfoOf(to), null, fx.InfoOf(from), null);
            CombatPresenter.RowSounds(row, from.Position);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] vuve link start {to.UniqueId}: {failure.Message}");
        }
    }

    void OnModelReplaced(ZyrEntity entity)
    {
        if (ZyrBodyLook.Of(entity) is not { } body)
            return;
        if (body.State == BerserkRules.SeeThrough)
            SeeThrough(entity, true);
        body.ModelReplaced();
        DropLoops(body);
        // Calls Play and not PlayRows: RowLooks would add the same row to the sizes a second time,
        // and GrowBack, which removes one of them, would leave the body big after the rage.
        foreach (var row in RowsOf(body))
            if (row.Phase == SkillAniType.ActL && row.Effect != null)
                Play(entity, row, body.Loops);
    }

    /// <summary>
    /// Empty without a rage or when the set has no rows, so callers can loop without a check.
    /// </summary>
    List<SkillEffectRow> RowsOf(ZyrBodyLook body) => body.Set != null && fx.Effects?.Rows.GetValueOrDefault(body.Set) is { } rows ? rows : [];

    void TakeOff(ZyrEntity entity, ZyrBodyLook body)
    {
        ZyrSkillLooks.TakeOff(World.Data, entity, body.Looks, quiet: false);
        body.Looks = null;
    }

    static void SeeThrough(ZyrEntity entity, bool on)
    {
        entity.Opacity = on ? BerserkRules.SeeThroughAlpha : 1;
        ZyrModelAlpha.Set(entity.Model, entity.Opacity);
    }

    static void DropLoops(ZyrBodyLook body)
    {
        // The list is emptied afterwards, so that no loop is dropped twice and OnModelReplaced can
        // fill it again.
        foreach (var loop in body.Loops)
            loop.Drop();
        body.Loops.Clear();
    }
}
