using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Events for which the player registers with an NPC, and which he enters when they begin.</summary>
/// <param name="openPage">Opens the server's page of a number.</param>
public sealed class ZyrEventRegistersFeature(Action<int>? openPage = null) : WorldFeature
{
    EventRegistersWindow? window;
    EventRegisterTable? table;
    double? requestedAt;

    /// <summary>The events that the server has told, and how often that has changed.</summary>
    public List<EventRegisterEntry> Events { get; } = new(EventRegisterPackets.MaxEntries);
    public int Version { get; private set; }

    EventRegisterTable Table => table ??= ReadTable();
    EventRegistersWindow? Window => window ??= World.Windows(key => BrenxUi.Text(World, key, EventRegisterPackets.English(key))) is { } context ? new(context, this) : null;

    public void Toggle() => Window?.Toggle();

    public void SendListRequest()
    {
        requestedAt = Clock.Real;
        World.Send(EventRegisterPackets.ListRequestPacket());
    }

    /// <summary>Does what an event's button says; a fee is asked about first.</summary>
    public void Act(EventRegisterEntry entry)
    {
        var id = (uint)entry.Id;
        switch (EventRegisterPackets.ActionFor(entry))
        {
            case EventRegisterAction.Enter:
                World.Send(EventRegisterPackets.Enter(id));
                break;
            case EventRegisterAction.Deregister:
                World.Send(EventRegisterPackets.Deregister(id));
                break;
            case EventRegisterAction.Register:
                World.Send(EventRegisterPackets.Register(id));
                break;
            case EventRegisterAction.AskFee:
                World.AskSimple(Text(EventRegisterPackets.FeeTitleKey), [(EventRegisterPackets.FeeQuestion(Text(EventRegisterPackets.FeeTextKey), entry.GoldFee), uint.MaxValue)], yes =>
                {
                    if (yes)
                        World.Send(EventRegisterPackets.Register(id));
                });
                break;
            case EventRegisterAction.WebInterface:
                openPage?.Invoke(entry.SubWindowRef);
                break;
        }
    }

    protected override void Attached()
    {
        On(EventRegisterPackets.List, OnList);
        On(EventRegisterPackets.Registered, OnRegistered);
        Listen(() => World.TeleportStarted += Close, () => World.TeleportStarted -= Close);
        Keep(World.NpcWindow?.AddMenuProvider(LinesOf));
    }

    protected override void Detached()
    {
        window?.Dispose();
        (window, table, requestedAt) = (null, null, null);
        Events.Clear();
    }

    void Close() => window?.Close();

    string Text(string key) => BrenxUi.Text(World, key, EventRegisterPackets.English(key));

    IEnumerable<(string, Action?)>? LinesOf(ZyrEntity npc) =>
        World.NpcWindow?.OpenNpcModes?.Contains(EventRegisterPackets.NpcMode) == true ? [(Text(EventRegisterPackets.NpcLineKey), Toggle)] : null;

    void OnList(Packet packet)
    {
        var isAnswer = Clock.Real - requestedAt < EventRegisterPackets.AnswerSeconds;
        requestedAt = null;
        if (!isAnswer && window == null)
            return;
        Events.Clear();
        foreach (var row in EventRegisterPackets.ReadList(packet))
            if (Table.Entry(row) is { } entry)
                Events.Add(entry);
            else if (isAnswer)
                World.SystemLine(EventRegisterPackets.NotFound(row.Id), SystemMessageRules.ColorSystem);
        Version++;
    }

    void OnRegistered(Packet packet)
    {
        if (!EventRegisterPackets.TryReadRegistered(packet, out var id, out var registered))
            return;
        for (var i = 0; i < Events.Count; i++)
            if (Events[i].Id == (int)id)
                Events[i] = Events[i] with { Registered = registered != 0 };
        Version++;
    }

    static EventRegisterTable ReadTable()
    {
        var read = ClientFiles.Table("refeventregister.txt", static () => EventRegisterTable.Parse(ClientFiles.ReadMedia(EventRegisterTable.FilePath)), static () => EventRegisterTable.Parse(null));
        Log.Info($"[ZyrMobile] refeventregister.txt: {read.Count} event(s)");
        return read;
    }
}
