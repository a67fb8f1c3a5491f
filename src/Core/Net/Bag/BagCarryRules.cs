namespace ZyrMobile.Net;

/// <summary>The pages of the bag, and what becomes of an item that is carried over them.</summary>
public static partial class BagCarryRules
{
    public enum Under { PageTab, Other }
    public enum Outcome { StillCarried, Dropped }

    public static Outcome LetGo(Under under) => under == Under.PageTab ? Outcome.StillCarried : Outcome.Dropped;

    /// <summary>−1 for none to turn to.</summary>
    public static int PageOnHover(int tabPage, int shownPage) => tabPage != shownPage && tabPage is >= 0 and < MaxPages ? tabPage : -1;
}
