using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.World;

// Names and speech of people who stand close together: the nearer ones stay over their heads, the others stand above them.
public sealed partial class ZyrNameplates
{
    // Units. Higher above its head nobody finds whose name it is.
    const float MostLift = 100, Between = 1;

    /// <summary>How much farther apart two plates must be before one comes down again: people sway while they stand.</summary>
    const float Sway = 10;

    readonly List<NameplateView> settled = [];

    void PutApart()
    {
        settled.Clear();
        // The player's own name and that of his target keep their places.
        foreach (var isChosen in (ReadOnlySpan<bool>)[true, false])
            for (var i = views.Count - 1; i >= 0; i--)
                if (views[i].KeepsPlace == isChosen)
                {
                    views[i].LiftWanted = isChosen ? 0 : FreeLift(views[i]);
                    settled.Add(views[i]);
                }
    }

    float FreeLift(NameplateView view)
    {
        // One that was lifted comes down only into a wider gap.
        var (lift, room) = (0f, view.LiftWanted > 0 ? Sway : 0);
        for (var i = 0; i < settled.Count; i++)
        {
            if (settled[i].TopIfMet(view, lift, room) is not { } top)
                continue;
            lift = top + Between + room;
            if (lift > MostLift)
                return 0;
            // Higher up others may be in the way.
            i = -1;
        }
        return lift;
    }
}
