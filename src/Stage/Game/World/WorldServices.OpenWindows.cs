namespace ZyrMobile.Stage.Game;

// What open windows keep the player from. Whoever has such a window says so once.
public sealed partial class WorldServices
{
    readonly List<(Holds What, Func<bool> IsOpen)> holds = [];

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
}
