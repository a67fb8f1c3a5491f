using ZyrMobile.Data;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A question with lines, pictures and buttons of its own; one at a time.</summary>
public sealed class PcItemBox(WindowContext context) : IDisposable
{
    Action<int>? answered;

    public bool IsOpen => answered != null;

    /// <summary>The shown question's number; 0 for none.</summary>
    public int Box { get; private set; }

    /// <summary>Hidden while something else has to be answered.</summary>
    public bool Held { get; private set; }

    /// <summary>Asks. Every way out gives an answer, once; 0 when the question can't be shown.</summary>
    /// <param name="fromCentreX">From the screen's centre to the box's top left, in desktop pixels.</param>
    /// <param name="enabled">Which buttons can be pressed.</param>
    /// <param name="hold">True for an answer that keeps the box, hidden.</param>
    public bool Show(
        int box, string? title, int width, int height, int fromCentreX, int fromCentreY, IReadOnlyList<BoxLine> lines,
        IReadOnlyList<BoxButton> buttons, Func<BoxButton, bool>? enabled, Action<int>? answer, Func<int, bool>? hold = null)
    {
        KitEvents.Run(answer, 0, "to take an answer");
        return false;
    }

    /// <summary>A game text without marks.</summary>
    public string Text(string? key, string? fallback) => (key == null ? null : context.Text(key)) ?? fallback ?? "";
    public void Close() => Answer(0);

    public void Answer(int answer)
    {
        var tell = answered;
        Vanish();
        KitEvents.Run(tell, answer, "to take an answer");
    }

    public void Conceal() => Held = IsOpen;
    public void Reveal() => Held = false;

    /// <summary>Goes without an answer.</summary>
    public void Vanish() => (answered, Box, Held) = (null, 0, false);

    /// <summary>Where the player left it, for the next box.</summary>
    public bool PlaceFromCentre(out int x, out int y)
    {
        (x, y) = (0, 0);
        return false;
    }

    public void Dispose() => Close();
}
