/*
 * Binds the player's own panel to the world. Packet handlers mostly store values in the player's
 * character, and Tick compares that character with what the panel last showed and redraws the
 * differences. CharacterLoaded forgets the shown values, so that the next Tick draws them anew.
 * Attached wires the callbacks, events and packets; Detached clears the callbacks, the orbs and
 * the portrait.
 */
using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;
using static ZyrMobile.Data.OptionSet;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Keeps the player's own panel in step: stats, points, marks for killed players, berserk orbs and portrait. The world
/// makes it after the HUD and the buffs, and attaches it after all features.
/// </summary>
public sealed partial class MiniInfoController : WorldFeature
{
    /// <summary>
    /// Set in Attached and cleared in Detached, so OrbsShown gives 0 while no controller is
    /// attached.
    /// </summary>
    static MiniInfoController? current;

    readonly PlayerMiniInfo info;
    readonly ZyrBuffs buffs;
    MiniInfoPortrait? portrait;
    /// <summary>
    /// The last stats that came, kept so that a change of level can show them again without a new
    /// packet.
    /// </summary>
    CharacterStats? stats;
    bool isSelected;

    // What the panel shows; −1 before it shows anything.
    int level = -1, statPoints = -1;
    (int Daily, int Total, long Penalty) pk = (-1, -1, -1);

    public MiniInfoController(PlayerMiniInfo info, ZyrBuffs buffs)
    {
        (this.info, this.buffs) = (info, buffs);
        // Made here because the lambdas need the instance. World is read only when an orb looks
        // for its target, and uid 0 means nobody.
        flight = new(vuve, points => info.SetVuve((byte)points), uid => uid == 0 ? null : World.Find(uid));
    }

    /// <summary>Orbs that show now, 0 to 5.</summary>
    public static byte OrbsShown => current?.vuve.Shown ?? 0;

    /// <summary>Selects somebody as the player's target.</summary>
    public Action<ZyrEntity?>? SelectTarget { get; set; }

    /// <summary>Text and colour of a system message.</summary>
    public Action<string, uint>? SystemLine { get; set; }

    /// <summary>
    /// Null as soon as the entity is gone, so callers only have to test for null.
    /// </summary>
    ZyrEntity? Me => World.Player is { Gone: false } player ? player : null;

    /// <summary>Takes over a character that entered the world or arrived after a teleport.</summary>
    public void CharacterLoaded()
    {
        (level, statPoints, pk) = (-1, -1, (-1, -1, -1));
        berserkBonus = 0;
        // Comes before the counter is loaded: it drops old orbs, which would otherwise land on the
        // new character's count, and clears what is pending.
        flight.Reset();
        vuve.Load(World.Me?.VuveCount ?? 0);
        info.SetVuve(vuve.Shown);
        if (World.Me is not { } me)
            return;
        info.ChooseBerserkPictures(me.VuveLevel);
        if (me.BodyState != BerserkRules.Berserk)
            info.EndBerserk();
    }

    public void SetStats(CharacterStats? stats)
    {
        // Null leaves the last stats on the panel.
        if (stats == null)
            return;
        this.stats = stats;
        info.SetStats(stats, World.Me?.Level ?? 0);
    }

    /// <summary>Shows the player's face, again after each change of looks.</summary>
    public void ShowPortrait(SceneObject host, ZyrEntity player, Func<ZyrEntity, ZyrModel?> build, Light? sun)
    {
        // The host matters only on the first call; later calls reuse the portrait and just mark it
        // as out of date. Detached clears the field, so the next call after it makes a new one.
        portrait ??= host.Add<MiniInfoPortrait>(made => made.Ready = info.SetPortrait);
        (portrait.Source, portrait.Build, portrait.Sun) = (player, build, sun);
        portrait.Invalidate();
    }

    public override void Tick(float deltaTime)
    {
        if (World.Me is { } me)
            ShowCharacter(me);
        flight.Tick(Me);
        var selected = Me is { } player && World.Target == player;
        if (selected != isSelected)
            info.SetSelected(isSelected = selected);
        info.Tick(ZyrOptions.Get(GameIndex.HpWarning), ZyrOptions.Get(GameIndex.MpWarning), ZyrOptions.Get(GameIndex.WarningSound));
    }

    protected override void Attached()
    {
        current = this;
        (info.SelfSelected, info.OpenCharacter, info.Berserk) = (SelectMe, () => World.MainPopup?.OpenPage(MainPopupPages.Character), RequestBerserk);
        buffs.SystemMessage = (text, argb) => HudKit.Guard(() => SystemLine?.Invoke(text, argb));
        buffs.FearOnMe = () => SelectTarget?.Invoke(null);
        // The event is static and outlives this controller, so its removal is handed over together
        // with the subscription.
        Listen(() => ZyrEntity.DieMotionEnded += OnDieMotionEnded, () => ZyrEntity.DieMotionEnded -= OnDieMotionEnded);
        Listen(() => World.TeleportStarted += flight.Reset, () => World.TeleportStarted -= flight.Reset);
        // A plain assignment, not an event: it replaces whatever handler was there, and Detached
        // sets it to null.
        World.PetExpGained = OnPetExp;

        // Own survives a refusal by On and goes on with the next opcode. The Observe calls below
        // have no such catch.
        Own(StateProtocol.StateInfo, buffs.OnStateInfo);
        Own(StateProtocol.PkPenalty, OnPk);
        Own(StateProtocol.PkDaily, OnPk);
        Own(StateProtocol.PkTotal, OnPk);
        Observe(CombatProtocol.Vitals, buffs.OnVitals);
        Observe(CombatProtocol.Stats, packet => SetStats(CombatProtocol.ReadStats(packet)));
        Observe(StateProtocol.Points, OnPoints);
        Observe(PkRules.State, OnState);
        Observe(BerserkTime.ItemEffect, OnItemEffect);
        Observe(BerserkTime.ItemEffectEnd, OnItemEffectEnd);
    }

    protected override void Detached()
    {
        current = null;
        World.PetExpGained = null;
        flight.Reset();
        (info.SelfSelected, info.OpenCharacter, info.Berserk) = (null, null, null);
        (buffs.SystemMessage, buffs.FearOnMe) = (null, null);
        (SelectTarget, SystemLine) = (null, null);
        // It may already have been destroyed together with its host.
        if (portrait.Lives())
            portrait.Destroy();
        portrait = null;
    }

    // One that somebody else owns costs only what it would have shown.
    void Own(ushort opcode, Action<Packet> handler)
    {
        try
        {
            On(opcode, handler);
        }
        catch (InvalidOperationException refused)
        {
            Log.Warning($"[ZyrMobile] mini info: 0x{opcode:X4} {refused.Message}");
        }
    }

    void ShowCharacter(MyCharacter me)
    {
        // The level starts at −1, which no character has, so the first Tick after CharacterLoaded
        // always gets in here. Stats are passed again because figures such as the balances depend
        // on the level.
        if (me.Level != level)
        {
            level = me.Level;
            info.SetStats(stats, level);
        }
        // Set on each Tick without a comparison. The cap keeps experience above long.MaxValue from
        // turning negative in the cast.
        if (World.Data is { } data)
            info.SetExp(data.Levels.Fraction(me.Level, (long)Math.Min(me.Exp, long.MaxValue)));
        if (me.StatPoints != statPoints)
            info.SetStatPoints(statPoints = me.StatPoints);
        // This leaves the method when the three values are unchanged, so a further check has to
        // stand above it.
        if (pk == (me.DailyPk, me.TotalPk, me.PkPenalty))
            return;
        pk = (me.DailyPk, me.TotalPk, me.PkPenalty);
        info.SetPk(me.DailyPk, me.TotalPk, me.PkPenalty, key => World.Data?.Names?.Get(key));
    }

    /// <summary>
    /// Serves three opcodes that share one layout and differ only in the field they fill.
    /// ShowCharacter draws the new value on the next Tick.
    /// </summary>
    void OnPk(Packet packet)
    {
        if (World.Me is not { } me || !StateProtocol.ReadPk(packet, out var value))
            return;
        switch (packet.Opcode)
        {
            case StateProtocol.PkPenalty:
                me.PkPenalty = value;
                break;
            case StateProtocol.PkDaily:
                me.DailyPk = (byte)value;
                break;
            case StateProtocol.PkTotal:
                me.TotalPk = (ushort)value;
                break;
        }
    }

    void SelectMe()
    {
        if (Me is not { } player)
            return;
        SelectTarget?.Invoke(player);
        // For a dead player, a press on his own panel also brings back the rebirth box.
        if (player.Dead)
            ZyrCombatFeature.ShowRebirthBoxAgain();
    }
}
