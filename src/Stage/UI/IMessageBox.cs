namespace ZyrMobile.Stage.UI;

/// <summary>Asks the player one thing at a time.</summary>
public interface IMessageBox
{
    /// <param name="yes">The button's text; the usual one without it.</param>
    /// <param name="answer">Gets true for yes.</param>
    void Ask(string text, string? yes, string? no, Action<bool>? answer);

    /// <param name="done">Gets the text, or null when the player cancelled.</param>
    /// <param name="limit">Most characters.</param>
    void AskText(string text, string? initial, string? ok, Action<string?>? done, int limit, bool numeric);

    /// <param name="closed">Runs when the notice goes, whichever way.</param>
    void Notify(string text, Action? closed);

    /// <summary>Closes what shows now, as if the player had cancelled it.</summary>
    void CloseQuestion();
}
