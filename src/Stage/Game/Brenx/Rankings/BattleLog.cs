using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The score of an event at the screen's upper right. It lets all clicks through.</summary>
public abstract class BattleLog(WindowContext context) : IDisposable
{
    /// <summary>The best, and the player himself below them.</summary>
    protected const int Rows = BattleLogPackets.TopRows + 1, OwnRow = BattleLogPackets.TopRows;

    protected WindowContext Context { get; } = context;

    /// <summary>Null when the game has no layout for it.</summary>
    protected UiRect? Root { get; private set; }

    public bool IsOpen => Root is { Owner: { Gone: false, ActiveSelf: true } };

    public void Hide() => Root?.Owner.ActiveSelf = false;

    public void Dispose()
    {
        Root?.Owner.Destroy();
        Root = null;
    }

    internal static void LetTouchesThrough(UiRect root)
    {
        List<Graphic> graphics = [];
        root.Owner.CollectBelow(graphics, inactiveToo: true);
        foreach (var graphic in graphics)
            graphic.TakesTouches = false;
    }

    protected void Begin(UiRect? root)
    {
        Root = root;
        if (root != null)
        {
            LetTouchesThrough(root);
            ScreenSpace.Of(Context.Root).Claim(ScreenPlace.Scores, root);
        }
        Hide();
    }

    protected void Place()
    {
        if (Root == null)
            return;
        BattleLogPlace.AtArena(Root, Context.Scale, Context.Root);
        Root.Owner.ActiveSelf = true;
    }
}
