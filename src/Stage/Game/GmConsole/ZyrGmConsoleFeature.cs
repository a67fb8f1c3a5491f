using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The console of game masters: a strip at the screen's upper edge, or the chat on phones. Whoever is none finds nothing,
/// and the server decides about each request again.
/// </summary>
/// <param name="gacha">The machine that a command may play at.</param>
public sealed partial class ZyrGmConsoleFeature(Func<ZyrGachaFeature?> gacha) : WorldFeature
{
    // More than a bag has cards.
    const int MaxPaced = 512;

    readonly GmConsoleOutput output = new();
    readonly Queue<Packet> paced = [];
    GmConsole? console;
    ZyrGmConsoleHost? window;
    double nextPacedAt;

    public Action<string>? SendNotice { get; set; }

    /// <summary>Type of chat and text.</summary>
    public Action<byte, string>? SendChat { get; set; }

    /// <summary>It opens the console. Some keyboards write it only together with the next letter, so the text counts, not the key.</summary>
    public static bool IsTildeTyped => ZyrPlatform.IsDesktop && Input.Held(Key.Shift) && Input.Typed.Contains('~');

    public bool ConsoleOpen => window is { Gone: false, IsOpen: true };

    internal GmConsoleHistory History { get; } = new();
    internal GmConsoleMacros Macros { get; private set; } = new();

    static double NowMs => Clock.Real * 1000;

    bool IAmGm => World.Me is { IsGm: true };

    /// <summary>Runs a line as if it had been typed there.</summary>
    public void Enter(string line)
    {
        if (console == null || !IAmGm)
            return;
        (console.NowMs, console.Selection, console.MyPlace) = (NowMs, Selection, MyPlace);
        console.Enter(line, output);
        Deliver();
    }

    /// <summary>Opens or closes it; false without the right to it.</summary>
    public bool ToggleConsole()
    {
        if (!ZyrPlatform.IsDesktop || !IAmGm || World.HudRoot is not { } root)
            return false;
        if (window is not { Gone: false })
            window = ZyrGmConsoleHost.Build(root, this, World.Ui, World.HudScale);
        window.Toggle();
        return true;
    }

    /// <summary>Lets the player type in it again; false when it isn't open.</summary>
    public bool FocusConsole()
    {
        if (!ConsoleOpen)
            return false;
        window!.Focus();
        return true;
    }

    /// <summary>A packet has left, which a game master may want to see.</summary>
    public void OnSent(ushort opcode) => World.SystemLine(console?.SentLine(opcode), SystemLineKind.Plain);

    public override void Tick(float deltaTime)
    {
        SendPaced();
        if (console is not { TimerOn: true })
            return;
        (console.Selection, console.MyPlace) = (Selection, MyPlace);
        if (console.Tick(NowMs, output))
            Deliver();
    }

    /// <summary>Keeps a line on one of the keys F5 to F12.</summary>
    internal void KeepMacro(int key, string line)
    {
        Macros.Set(key, line);
        Write(new(GmConsoleMacros.SavedLine(key, line), GmConsole.SystemChatColor, ConsoleList: true));
        GmConsoleFiles.Save(GmConsoleFiles.Macros, Macros.Save());
    }

    protected override void Attached()
    {
        Listen(() => World.GmConsole = this, () => World.GmConsole = null);
        Listen(() => World.FocusConsole = FocusConsole, () => World.FocusConsole = null);
        Listen(() => World.RequestSent += OnSent, () => World.RequestSent -= OnSent);
        console = new(code => World.Data?.ObjectByCodeName(code))
        {
            TextByKey = key => World.Data?.Names?.Get(key),
            SkillIdByCode = code => World.Data?.Skills?.Find(code)?.Id ?? 0,
            ReadFile = GmConsoleFiles.Read,
            Gacha = () => gacha()?.ConsoleState,
        };
        Macros = new();
        Macros.Load(GmConsoleFiles.Load(GmConsoleFiles.Macros));
        console.Waypoints.Load(GmConsoleFiles.Load(GmConsoleFiles.Waypoints));
        On(GmConsole.CommandReply, OnReply);
    }

    protected override void Detached()
    {
        window?.Owner.Destroy();
        (window, console) = (null, null);
        paced.Clear();
    }

    GmSelection Selection => World.Target is { Gone: false } target
        ? new(target.UniqueId, Found: true, target.Kind == SpawnKind.Player && target != World.Player, target.Name, target.JobState)
        : default;

    GmPlace? MyPlace
    {
        get
        {
            if (World is not { Player: { Gone: false } player, Me: { } me })
                return null;
            var region = World.RegionOf(player.Position, out var at);
            return new((ushort)region, at.X, at.Y, at.Z, (ushort)me.WorldId);
        }
    }

    void Deliver()
    {
        foreach (var packet in output.Packets)
            World.Send(packet);
        foreach (var packet in output.Paced)
            if (paced.Count < MaxPaced)
                paced.Enqueue(packet);
        SendPaced();
        foreach (var line in output.Lines)
            Write(line);
        foreach (var action in output.Actions)
            Do(action);
        if (output.Notice is { } notice)
            SendNotice?.Invoke(notice);
        if (output.WaypointsChanged)
            GmConsoleFiles.Save(GmConsoleFiles.Waypoints, console!.Waypoints.Save());
        output.Clear();
    }

    void SendPaced()
    {
        if (paced.Count == 0 || NowMs < nextPacedAt)
            return;
        World.Send(paced.Dequeue());
        nextPacedAt = NowMs + GmConsole.GachaPaceMs;
    }

    void Do(GmAction action)
    {
        switch (action.Kind)
        {
            case GmActionKind.UseSkill:
                World.UseSkillById(action.A, action.B != 0);
                break;
            case GmActionKind.Chat:
                SendChat?.Invoke((byte)action.A, action.Text ?? "");
                break;
            case GmActionKind.RallyPoint:
                GmConsoleFiles.Append(GmConsoleFiles.RallyPoints, action.Text ?? "");
                break;
            case GmActionKind.WindowMode:
                Window.StartsFullScreen = action.A == 0;
                break;
            default:
                World.GmAct(action);
                break;
        }
    }

    void Write(GmConsoleLine line)
    {
        if (line.ConsoleList && window is { Gone: false })
            window.Add(line.Text, line.Argb);
        else if (line is { ConsoleList: false, Argb: GmConsole.SystemChatColor })
            World.SystemLine(line.Text, SystemLineKind.Plain);
        else
            World.SystemLine(line.Text, line.Argb);
    }

    void OnReply(Packet packet)
    {
        List<GmConsoleLine> lines = [];
        GmConsole.ReadReply(packet, key => World.Text(key, ""), lines, out var refusal);
        lines.ForEach(Write);
        if (GmConsole.RefusalKey(refusal) is { } key)
            World.SystemLine(World.Text(key, ""), GmConsole.SystemChatColor);
    }
}
