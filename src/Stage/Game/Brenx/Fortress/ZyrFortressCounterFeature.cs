using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Counts kills in a fortress war, and the harm done to the fortress's heart. An icon below the map opens the former.</summary>
public sealed class ZyrFortressCounterFeature : WorldFeature
{
    public const string GuidePicture = @"interface\ifcommon\tavix\fw_counter_guide_0.ddj";

    /// <summary>The server wants the kills to open by themselves.</summary>
    public const string ShowOnSpawnSetting = "FORTRESS_WAR_SHOW_KILL_COUNTER_ON_SPAWN";

    FortressKillCounterWindow? counter;
    FortressHeartWindow? heart;
    bool guideMade;

    /// <summary>Players, guilds and unions.</summary>
    public FortressCountTab[] Tabs { get; private set; } = NoTabs();

    public void ToggleKillCounter() => Counter()?.Toggle();

    protected override void Attached()
    {
        On(FortressCounterPackets.KillCounter, OnKills);
        On(FortressCounterPackets.HeartCounter, packet =>
        {
            if (FortressCounterPackets.TryReadHeart(packet, out var rows))
                (heart ??= Context() is { } context ? new(context) : null)?.Set(rows);
        });
        Listen(() => World.TeleportStarted += Clear, () => World.TeleportStarted -= Clear);
    }

    protected override void Detached()
    {
        Clear();
        counter?.Dispose();
        counter = null;
    }

    FortressKillCounterWindow? Counter() => counter ??= Context() is { } context && context.Layouts.Layout(FortressKillCounterWindow.File) != null ? new(context, this) : null;

    WindowContext? Context() => World.Windows(key => BrenxUi.Text(World, key, FortressCounterPackets.English(key)));

    void OnKills(Packet packet)
    {
        if (!FortressCounterPackets.TryReadKillCounter(packet, out var tabs))
            return;
        Tabs = tabs;
        counter?.Changed();
        if (guideMade)
            return;
        guideMade = true;
        World.AlarmGuides?.Add(AlarmGuideIds.FortressCounter, GuidePicture, GuidePicture, ToggleKillCounter);
        if (World.ClientSettings?.IsOn(ShowOnSpawnSetting) == true)
            Counter()?.Open();
    }

    /// <summary>The war stays behind.</summary>
    void Clear()
    {
        (Tabs, guideMade) = (NoTabs(), false);
        counter?.Close();
        counter?.Changed();
        World.AlarmGuides?.Remove(AlarmGuideIds.FortressCounter);
        heart?.Dispose();
        heart = null;
    }

    /// <summary>My name, and that of my guild.</summary>
    public (string Name, string Guild) Mine => (World.Me?.Name ?? "", World.Player?.GuildName ?? "");

    static FortressCountTab[] NoTabs() => [new(), new(), new()];
}
