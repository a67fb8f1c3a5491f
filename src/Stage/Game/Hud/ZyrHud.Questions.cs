namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrHud
{
    /// <summary>The HUD's own question, for the world alone. An open one is answered with no.</summary>
    public void Ask(string text, string yes, string no, Action<bool> answer) { }

    /// <param name="limit">Most characters.</param>
    public void AskText(string text, string? initial, string ok, Action<string> done, int limit, bool numeric) { }

    /// <summary>Takes the question away without an answer.</summary>
    public void CloseQuestion() { }
}
