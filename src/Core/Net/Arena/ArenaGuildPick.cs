namespace ZyrMobile.Net;

/// <summary>Somebody of the guild who could fight for it in the arena.</summary>
/// <param name="Id">As the guild's list has it.</param>
public sealed record ArenaGuildMember(uint Id, byte Level, string Name);

/// <summary>Whom a guild sends to the arena: all others stand left, those who go stand right.</summary>
public sealed class ArenaGuildPick
{
    public const int Rows = 8, MostChosen = 16;

    public List<ArenaGuildMember> Left { get; } = [];
    public List<ArenaGuildMember> Right { get; } = [];

    // Places in the lists of what the first rows show.
    public int LeftScroll { get; set; }
    public int RightScroll { get; set; }

    // The chosen rows, -1 for none. Whoever comes to stand there is moved next.
    public int LeftPick { get; private set; } = -1;
    public int RightPick { get; private set; } = -1;

    public IEnumerable<uint> ChosenIds => Right.Select(static member => member.Id);

    public static int MaxScroll(int count) => Math.Max(0, count - Rows);
    public static int Clamp(int value, int count) => Math.Clamp(value, 0, MaxScroll(count));

    public void Load(IEnumerable<ArenaGuildMember>? members)
    {
        Left.Clear();
        Right.Clear();
        Left.AddRange((members ?? []).OrderBy(static member => member.Id));
        (LeftScroll, RightScroll, LeftPick, RightPick) = (0, 0, -1, -1);
    }

    /// <summary>Who stands in a row; null for nobody.</summary>
    public ArenaGuildMember? Shown(bool right, int row)
    {
        var (list, at) = right ? (Right, row + RightScroll) : (Left, row + LeftScroll);
        return row is >= 0 and < Rows && at < list.Count ? list[at] : null;
    }

    public bool Pick(bool right, int row)
    {
        if (Shown(right, row) == null)
            return false;
        if (right)
            RightPick = row;
        else
            LeftPick = row;
        return true;
    }

    /// <summary>Sends the chosen one of the left; false when nobody is chosen or no more may go.</summary>
    public bool MoveRight()
    {
        if (Right.Count >= MostChosen || Shown(right: false, LeftPick) is not { } goes)
            return false;
        Left.Remove(goes);
        Right.Add(goes);
        (LeftScroll, RightScroll) = (Clamp(LeftScroll, Left.Count), AfterArrival(Right.Count));
        return true;
    }

    public bool MoveLeft()
    {
        if (Shown(right: true, RightPick) is not { } stays)
            return false;
        Right.Remove(stays);
        Left.Add(stays);
        (RightScroll, LeftScroll) = (Clamp(RightScroll, Right.Count), AfterArrival(Left.Count));
        return true;
    }

    static int AfterArrival(int count) => Math.Max(0, count - 2 * Rows);
}
