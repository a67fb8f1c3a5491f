using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Counts down on the buff board how long a dungeon stays closed after a visit.</summary>
public sealed class ZyrDimensionReentryFeature : WorldFeature
{
    /// <summary>Seven days; no dungeon stays closed for longer.</summary>
    public const int MaxSeconds = 604_800;

    public GroupWorldConfig Config => field ??= ReadConfig();

    /// <returns>Whether there is anything to show for the group.</returns>
    public bool Show(uint group, int seconds)
    {
        var known = Config.Get(group);
        Log.Info($"[ZyrMobile] 0x{DimensionGate.StateOpcode:X4} {DimensionGate.ReentryKind}: group {group}, {seconds} s{(known == null ? " (no record: nothing shown)" : $", span {known.TotalSeconds} s, {known.Icon}")}");
        if (known == null || World.Buffs?.Board is not { } board)
            return false;
        board.SetTimer(BoardTimers.DimensionReentry, known.Icon, Clock.Real + Math.Min(seconds, MaxSeconds), Math.Max(1, known.TotalSeconds),
            left => DimensionGate.ReentryTooltip(known, left, key => World.Data?.Names?.Get(key)), group);
        return true;
    }

    protected override void Attached()
    {
        Observe(DimensionGate.StateOpcode, OnState);
        Listen(() => DimensionGate.MyDungeonRoom = RoomOf, static () => DimensionGate.MyDungeonRoom = null);
    }

    void OnState(Packet packet)
    {
        if (DimensionGate.TryReadReentry(packet, out var group, out var seconds))
            Show(group, seconds);
    }

    /// <summary>The room of my dungeon in which a gate comes out.</summary>
    bool RoomOf(GateDestination destination, out string? room)
    {
        room = null;
        if (World.Me is not { Position: { IsDungeon: true } here } || here.Region != destination.Region)
            return false;
        if (ZyrDungeon.For(here.Region) is { } dungeon &&
            dungeon.Dof.RoomNameOf(dungeon.RoomAt(World.ScenePosition(destination.Region, destination.X, destination.Y, destination.Z))) is { } name)
            room = dungeon.Label(name);
        return true;
    }

    static GroupWorldConfig ReadConfig()
    {
        try
        {
            return GroupWorldConfig.Parse(RefObjectTable.TextLines(ClientFiles.Files.Read("Media", RefObjectTable.TextDataDir + GroupWorldConfig.FileName)));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {GroupWorldConfig.FileName}: {failure.Message}");
            return new();
        }
    }
}
