using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What open windows keep the player from, and how Escape closes them. Whoever has such a window says so once.
public sealed partial class WorldServices
{
    readonly List<(Holds What, Func<bool> IsOpen)> holds = [];
    readonly List<(EscapeOrder Place, Func<bool> Close)> escapes = [];

    public IDisposable Hold(Holds what, Func<bool> isOpen)
    {
        var hold = (what, isOpen);
        holds.Add(hold);
        return new Registration(() => holds.Remove(hold));
    }

    public bool IsHeld(Holds what)
    {
        foreach (var (held, isOpen) in holds)
            if ((held & what) != 0 && isOpen())
                return true;
        return false;
    }

    /// <param name="close">Closes what is open there; false when nothing was.</param>
    public IDisposable OnEscape(EscapeOrder place, Func<bool> close)
    {
        var entry = (place, close);
        var after = escapes.FindIndex(other => other.Place > place);
        escapes.Insert(after < 0 ? escapes.Count : after, entry);
        return new Registration(() => escapes.Remove(entry));
    }

    /// <summary>Closes the first of these windows, in the order that players know; false when none was open.</summary>
    public bool CloseNext()
    {
        foreach (var (_, close) in escapes)
            if (KitEvents.Ask(static close => close(), close, false, "to close by Escape"))
                return true;
        return false;
    }
}
