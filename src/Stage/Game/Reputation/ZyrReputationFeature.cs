/*
 * Asks the server for the shrines' standing and shows the answers in a ReputationWindow. Open and
 * RequestFromNpc only send; the window opens when OnInfo gets a good answer. OnPoints then updates
 * the points alone, and Tick asks again at intervals while the window is shown. The rows array is
 * shared with the window.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Shows how traders, hunters and thieves stand at the shrines, whoever asked the server for it.</summary>
public sealed class ZyrReputationFeature : WorldFeature
{
    const int RefusalType = 13; // of the server's messages

    ShrineReputation[] rows = [];
    ReputationWindow? window;
    double refreshAt;

    /// <summary>Null outside of the world.</summary>
    public static ZyrReputationFeature? Current { get; private set; }

    public bool WindowShown => window is { IsOpen: true };

    public void Open() => World.Send(ReputationProtocol.FromGuide());
    public void RequestFromNpc(uint npcUniqueId) => World.Send(ReputationProtocol.FromNpc(npcUniqueId));
    public void CloseWindow() => window?.Close();

    /// <summary>False when there was nothing to close.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    public override void Tick(float deltaTime)
    {
        // A closed window sends nothing. The next time is set before sending, so a slow answer
        // does not cause a request in each tick.
        if (!WindowShown || Clock.Real < refreshAt)
            return;
        refreshAt = Clock.Real + ReputationProtocol.RefreshSeconds;
        World.Send(ReputationProtocol.RefreshRequest());
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Reputation, EscClose));
        Current = this;
        On(ReputationProtocol.Answer, OnInfo);
        On(ReputationProtocol.Points, OnPoints);
    }

    protected override void Detached()
    {
        window?.Dispose();
        (window, rows) = (null, []);
        Current = null;
    }

    void OnInfo(Packet packet)
    {
        if (!ReputationProtocol.ReadInfo(packet, out var answer))
            return;
        // A refusal leaves the rows and an open window as they were.
        if (!answer.Ok)
        {
            if (answer.WritesMessage)
                World.ServerMessage(RefusalType, ReputationProtocol.UnionMemberMessage);
            return;
        }
        rows = answer.Rows;
        // Starts the interval when the window is about to open. While it is already open, Tick has
        // set the time, and an answer does not push it back.
        if (!WindowShown)
            refreshAt = Clock.Real + ReputationProtocol.RefreshSeconds;
        // Made at the first good answer and reused until Detached disposes of it. Without a window
        // context the rows are still kept, and the next answer tries again.
        if (window == null && World.Windows() is { } windows)
            window = new(windows);
        window?.Fill(rows);
        window?.Open();
    }

    void OnPoints(Packet packet)
    {
        if (!ReputationProtocol.ReadPoints(packet, out var points))
            return;
        // Replaces elements, not the array, because the window reads this same array when it
        // redraws. Before the first good answer there are no rows, so nothing is done.
        for (var i = 0; i < rows.Length; i++)
            rows[i] = rows[i] with { LeftPoints = points[i].Left, RightPoints = points[i].Right };
        window?.Changed();
    }
}
