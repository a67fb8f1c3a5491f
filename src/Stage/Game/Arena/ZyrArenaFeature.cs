/*
 * Connects the arena's packets, windows and NPC registration to the world. OnArena applies each
 * packet to the one ArenaState, and Sync then brings the scores and the result window in line with
 * it. Register leads to the rule window, for a guild by way of the member window. The static
 * members act on the attached instance; without one they change nothing and answer false.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>The battle arena: registers for fights, and shows their scores and how they ended.</summary>
public sealed class ZyrArenaFeature(Func<ZyrNpcTravelFeature?> travel) : WorldFeature
{
    /// <summary>
    /// Set by Attached and cleared by Detached.
    /// </summary>
    static ZyrArenaFeature? current;

    readonly ArenaState state = new();
    /// <summary>
    /// Used again for each packet, hence cleared before Apply fills it.
    /// </summary>
    readonly List<string> lines = new(2);
    ArenaScores? scores;
    ArenaResultWindow? result;
    ArenaRuleWindow? rules;
    ArenaGuildWindow? members;

    /// <summary>Of the pills that slide scores away.</summary>
    public static Vector4 FoldPillColor => FoldPill.DarkColor;

    /// <summary>A fight goes on.</summary>
    public static bool Running => current is { state.Exists: true };

    /// <summary>An event shows the scores of its teams here.</summary>
    public static bool TeamLogOn => current is { state.LogOurs: true };

    public static void ShowTeamLog(bool shown)
    {
        current?.state.ShowLog(shown);
        current?.Sync();
    }

    public static void SetTeamLog(BattleLogData data)
    {
        current?.state.SetLog(data);
        current?.Sync();
    }

    public override void Tick(float deltaTime)
    {
        World.OnArenaMap = IsOnArenaMap();
        scores?.Tick();
    }

    protected override void Attached()
    {
        current = this;
        scores = new(World, state);
        Observe(NoticeProtocol.ArenaUpdate, OnArena);
        // The second action takes the hook back, so that the NPC feature doesn't keep calling this
        // one.
        if (travel() is { } npcs)
            Listen(() => npcs.OpenArena = Register, () => npcs.OpenArena = null);
    }

    protected override void Detached()
    {
        state.Leave();
        scores?.Dispose();
        result?.Dispose();
        rules?.Dispose();
        members?.Dispose();
        (scores, result, rules, members) = (null, null, null, null);
        World.OnArenaMap = false;
        current = null;
    }

    void OnArena(Packet packet)
    {
        lines.Clear();
        // When the state doesn't accept the packet, no lines are written and neither timer nor
        // windows change.
        if (!state.Apply(packet, lines, out var timer, out var ms))
            return;
        foreach (var line in lines)
            World.SystemLine(line, SystemLineKind.Plain);
        ZyrTimerWindowsFeature.ApplyArena(timer, ms);
        Sync();
    }

    void Sync()
    {
        scores?.Sync();
        // The null check keeps one window per result, however many packets follow. If MakeResult
        // had no HUD or layouts, the field stays null and the next Sync tries again.
        if (state.ResultExists && result == null)
        {
            result = MakeResult();
            result?.Open();
        }
        else if (!state.ResultExists)
        {
            result?.Dispose();
            result = null;
        }
    }

    /// <summary>Each is made anew: it follows the screen's height, not the size that the player gave the interface.</summary>
    ArenaResultWindow? MakeResult() => World.HudRoot is not { } hud || World.Ui is not { } layouts ? null : new(
        new() { Root = hud, Layouts = layouts, Text = key => World.Text(key, ""), Scale = ArenaUi.ResultScale(World) }, state, () =>
        {
            state.CloseResult();
            Sync();
        });

    /// <summary>An NPC registers the player. A guild first chooses who fights for it.</summary>
    /// <param name="offered">The rules' bits.</param>
    void Register(byte kind, byte offered)
    {
        if (World.Windows() is not { } windows)
            return;
        // Made at the first registration and kept until Detached, so Show has to reset what the
        // last one left.
        rules ??= new(windows);
        if (kind != NpcTravelProtocol.ArenaGuild)
        {
            rules.Show(offered, kind);
            return;
        }
        members ??= new(windows);
        // The rule window opens only once the fighters are chosen. The callback may come after
        // Detached has set the field to null, hence the null check.
        members.Show(World.Models.Guild.Members.Select(static member => new ArenaGuildMember(member.Id, member.Level, member.Name)),
            chosen => rules?.Show(offered, kind, chosen));
    }

    bool IsOnArenaMap()
    {
        // Without a list of arena regions or the player's own data, the answer is no.
        if (World.Data is not { ArenaRegions: { Count: > 0 } regions } || World.Me is not { } me)
            return false;
        // In a dungeon, or while the player has no body in the world, the region stored in his
        // position counts. Otherwise it is worked out from where his body stands.
        var region = World.Player is not { } player || WorldMapData.IsDungeonRegion(me.Position.Region) ? me.Position.Region : World.RegionOf(player.Position, out _);
        // The range is checked before the cast, which would wrap: 65537 would become 1 and could
        // match a wrong region.
        return region is > 0 and <= ushort.MaxValue && regions.Contains((ushort)region);
    }
}
