using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <param name="ConsoleList">Belongs into the console's own list instead of the chat.</param>
public readonly record struct GmConsoleLine(string Text, uint Argb, bool ConsoleList);

/// <summary>What came of a line: to be sent, done and shown, each in its order.</summary>
public sealed class GmConsoleOutput
{
    public List<Packet> Packets { get; } = [];

    /// <summary>Requests that the server wants one by one.</summary>
    public List<Packet> Paced { get; } = [];
    public List<GmAction> Actions { get; } = [];
    public List<GmConsoleLine> Lines { get; } = [];

    /// <summary>To be announced to everybody.</summary>
    public string? Notice { get; set; }

    /// <summary>Their file is to be written.</summary>
    public bool WaypointsChanged { get; set; }

    public void Clear()
    {
        Packets.Clear();
        Paced.Clear();
        Actions.Clear();
        Lines.Clear();
        (Notice, WaypointsChanged) = (null, false);
    }

    /// <summary>A line for the chat.</summary>
    internal void Say(string text, uint argb = GmConsole.SystemChatColor) => Lines.Add(new(text, argb, ConsoleList: false));

    /// <summary>A line for the console's list.</summary>
    internal void List(string text, uint argb = GmConsole.SystemChatColor) => Lines.Add(new(text, argb, ConsoleList: true));

    internal void SayHowItWent(bool done) => Say(done ? GmConsole.SuccessText : GmConsole.FailureText);

    internal bool Send(Packet packet)
    {
        Packets.Add(packet);
        return true;
    }

    internal bool Do(GmActionKind kind, uint a = 0, uint b = 0, float x = 0, float y = 0, float z = 0, string? text = null)
    {
        Actions.Add(new(kind, a, b, x, y, z, text));
        return true;
    }
}
