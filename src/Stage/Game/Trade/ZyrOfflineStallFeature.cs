using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets a stall go on selling while its owner is logged out.</summary>
public sealed class ZyrOfflineStallFeature : WorldFeature
{
    ZyrStallWindow? window;

    /// <summary>The server keeps the stall, and the player is on his way out.</summary>
    bool leaving;

    public bool Enabled => !leaving && OfflineStall.Enabled(World.ClientSettings);

    public void Bind(ZyrStallWindow? window)
    {
        Unbind();
        if (window == null)
            return;
        this.window = window;
        (window.OfflineEnabled, window.OfflinePressed) = (() => Enabled, OnPressed);
        window.Refresh();
    }

    public void Unbind()
    {
        window?.OfflineEnabled = null;
        window?.OfflinePressed = null;
        window = null;
    }

    protected override void Attached()
    {
        leaving = false;
        On(OfflineStall.AnswerOpcode, OnAnswer);
        Bind(World.StallWindow);
    }

    protected override void Detached() => Unbind();

    void OnPressed(OfflineStall.Press press)
    {
        if (leaving)
            return;
        switch (press)
        {
            case OfflineStall.Press.NotOpen:
                Tell(OfflineStall.ResultNotOpen, null);
                break;
            case OfflineStall.Press.NoItems:
                Tell(OfflineStall.ResultNoItems, null);
                break;
            case OfflineStall.Press.Ask:
                World.AskSimple(Title, [(Text(OfflineStall.QuestionKey, OfflineStall.QuestionText), uint.MaxValue)], yes =>
                {
                    if (yes && !leaving)
                        World.TrySend(OfflineStall.Request());
                });
                break;
        }
    }

    void OnAnswer(Packet packet)
    {
        if (leaving || !OfflineStall.TryReadAnswer(packet, out var result))
            return;
        leaving = result == OfflineStall.ResultOk;
        if (leaving)
            World.LeavesSoon();
        if (!Tell(result, leaving ? World.LeaveToTitle : null) && leaving)
            World.LeaveToTitle();
    }

    string? Title => World.Text(OfflineStall.BoxTitleKey, "Confirm");

    string Text(string key, string english) => OfflineStall.Resolve(key => World.Text(key, ""), key, english);

    /// <returns>False when no box could show it.</returns>
    bool Tell(byte result, Action? closed)
    {
        var text = Text(OfflineStall.AnswerKey(result), OfflineStall.AnswerText(result));
        if (World.NoteBox(Title, text, closed))
            return true;
        World.Notice(text);
        return false;
    }
}
