using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Events in which the whole server takes part: their icon, window, messages and what they bring. And the icon that asks for a look at the shrines.</summary>
public sealed class ZyrAlarmIconsFeature : WorldFeature
{
    /// <summary>366 days; no reward counts down from more.</summary>
    public const int MaxMissionSeconds = 31_622_400;

    readonly List<ServerEventAction> steps = new(8);
    readonly ServerEventMissions missions = new();
    readonly List<ServerEventMission> added = new(4);
    readonly List<uint> removed = new(2);
    ZyrServerEventWindow? window;

    /// <summary>The server no longer asks the player to look at the shrines.</summary>
    public static event Action? ReputationCleared;

    protected override void Attached()
    {
        On(ReputationIconProtocol.Icon, OnReputation);
        On(ServerEventProtocol.Update, OnEvent);
        Observe(ServerEventProtocol.Update, OnMissions);
    }

    protected override void Detached()
    {
        World.AlarmGuides?.Remove(AlarmGuideIds.Reputation);
        World.AlarmGuides?.Remove(AlarmGuideIds.ServerEvent);
        foreach (var key in missions.Keys)
            World.Buffs?.Board?.RemoveTimer(BoardTimers.Mission, key);
        missions.Clear();
        CloseWindow();
    }

    void OnReputation(Packet packet)
    {
        switch (ReputationIconProtocol.ReadIcon(packet))
        {
            case true:
                World.AlarmGuides?.AddButton(AlarmGuideIds.Reputation, ReputationIconProtocol.Picture,
                    () => World.Text(ReputationIconProtocol.TooltipKey, "AP confirm"), () => World.Send(ReputationProtocol.FromGuide()));
                break;
            case false:
                World.AlarmGuides?.Remove(AlarmGuideIds.Reputation);
                Handlers.Tell(ReputationCleared, "after the reputation icon went");
                break;
        }
    }

    void OnEvent(Packet packet)
    {
        ServerEventProtocol.TryRead(packet, steps, out _);
        foreach (var step in steps)
            Apply(step);
    }

    void Apply(in ServerEventAction step)
    {
        switch (step.Step)
        {
            case ServerEventStep.ShowIcon:
                var (picture, glow) = AlarmGuidePictures.ServerEvent;
                World.AlarmGuides?.Add(AlarmGuideIds.ServerEvent, picture, glow, ToggleWindow);
                break;
            case ServerEventStep.HideIcon:
                World.AlarmGuides?.Remove(AlarmGuideIds.ServerEvent);
                break;
            case ServerEventStep.Open:
                window ??= World.Windows() is { } windows ? new(windows) : null;
                window?.Set(step.EventId, step.Value, step.Max);
                break;
            case ServerEventStep.Value:
                window?.SetValue(step.Value);
                break;
            case ServerEventStep.CloseWindow:
                CloseWindow();
                break;
            case ServerEventStep.StartMessage:
                Tell(step.EventId, ServerEventProtocol.StartKey, "(%s) has been started.");
                break;
            case ServerEventStep.EndMessage:
                Tell(step.EventId, ServerEventProtocol.EndKey, "(%s) has been ended.");
                break;
        }
    }

    void Tell(uint eventId, string key, string fallback)
    {
        var text = LobbyText.Format(LobbyText.Clean(World.Text(key, fallback)), World.Text(ServerEventProtocol.NameKey(eventId), ""));
        World.SystemLine(text, SystemLineKind.Plain);
        World.Warn(text);
    }

    void ToggleWindow()
    {
        if (window == null)
            return;
        window.Toggle();
        ZyrAudio.PlayUi(window.IsOpen ? InterfaceSounds.WindowOpen : InterfaceSounds.WindowClose);
    }

    void CloseWindow()
    {
        window?.Dispose();
        window = null;
    }

    void OnMissions(Packet packet)
    {
        if (World.Buffs?.Board is not { } board)
            return;
        // A teleport empties the board; what the server names again after it comes back.
        foreach (var key in missions.Keys)
            if (!board.HasTimer(BoardTimers.Mission, key))
                missions.Remove(key);
        added.Clear();
        removed.Clear();
        missions.Apply(packet, added, removed);
        foreach (var mission in added)
            board.SetTimer(BoardTimers.Mission, ServerEventMissions.Picture,
                mission.TotalMs == 0 ? 0 : Clock.Real + Math.Min(mission.SecondsLeft, MaxMissionSeconds), mission.TotalSeconds,
                left => ServerEventMissions.Tooltip(mission, left, key => World.Text(key, "")), mission.Key);
        foreach (var key in removed)
            board.RemoveTimer(BoardTimers.Mission, key);
    }
}
