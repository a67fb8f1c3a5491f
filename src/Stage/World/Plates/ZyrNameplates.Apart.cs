namespace ZyrMobile.Stage.World;

// Names of people who stand close together: the nearer ones stay over their heads, the others stand above them.
public sealed partial class ZyrNameplates
{
    // Units. Higher above its head nobody finds whose name it is.
    internal const float MostRaise = 100;

    // The player knows whom he has chosen: that name may stand above his own commander's mark.
    const float MostTargetRaise = 140;
    const float Between = 1;

    /// <summary>How much farther apart two plates must be before one comes down again: people sway while they stand.</summary>
    const float Sway = 10;

    readonly List<NameplateView> settled = [];

    void PutApart()
    {
        settled.Clear();
        for (var rank = 0; rank <= 2; rank++)
            for (var i = views.Count - 1; i >= 0; i--)
                if (views[i].Rank == rank)
                {
                    views[i].RaiseWanted = FreeHeight(views[i]);
                    settled.Add(views[i]);
                }
    }

    /// <summary>Under a piece of the screen nobody could read a name, nor the piece.</summary>
    void HideCovered()
    {
        var height = ((UiRect)Transform).Size.Y;
        foreach (var view in views)
        {
            view.IsCovered = view is { Rank: 2, Speaks: false } && Covers?.Invoke(view.AreaOn(height, view.IsCovered ? Sway : 0)) == true;
            view.Owner.ActiveSelf = !view.IsCovered;
        }
    }

    float FreeHeight(NameplateView view)
    {
        // One that was raised comes down only into a wider gap.
        var (height, room) = (0f, view.RaiseWanted > 0 ? Sway : 0);
        for (var i = 0; i < settled.Count; i++)
        {
            if (settled[i].TopIfMet(view, height, room) is not { } top)
                continue;
            height = top + Between + room;
            if (height > (view.Rank == 1 ? MostTargetRaise : MostRaise))
                return 0;
            // Higher up others may be in the way.
            i = -1;
        }
        return height;
    }
}
