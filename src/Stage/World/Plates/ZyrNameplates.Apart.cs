namespace ZyrMobile.Stage.World;

// Names of people who stand close together: the nearer ones stay over their heads, the others stand above them without
// their guilds, and whoever finds no room there shows none.
public sealed partial class ZyrNameplates
{
    // Units. Higher above its head nobody finds whose name it is.
    internal const float MostRaise = 100;

    // The player knows whom he has chosen: that name may stand above his own commander's mark.
    const float MostTargetRaise = 140;
    const float Between = 1;

    // In units of the world: as high as a person.
    const float MostSignRaise = 20;

    /// <summary>How much farther apart two plates must be before one comes down again: people sway while they stand.</summary>
    const float Sway = 10;

    readonly List<NameplateView> settled = [];

    void PutApart()
    {
        settled.Clear();
        for (var rank = PlateRank.Me; rank <= PlateRank.Other; rank++)
            for (var i = views.Count - 1; i >= 0; i--)
                if (views[i].Rank == rank)
                {
                    FindRoom(views[i]);
                    settled.Add(views[i]);
                }
    }

    void FindRoom(NameplateView view)
    {
        // Whatever has given way comes back only into a wider gap.
        var before = view.Room;
        var sway = view.RaiseWanted > 0 || before == PlateRoom.None ? Sway : 0;
        view.Room = PlateRoom.All;
        var height = FreeHeight(view, before == PlateRoom.All ? sway : Sway);
        if (height != 0 && view is { Rank: > PlateRank.Target, HasSecondLine: true })
        {
            view.Room = PlateRoom.NameOnly;
            height = FreeHeight(view, sway);
        }
        if (height == null && view.Rank > PlateRank.Pointed)
            view.Room = PlateRoom.None;
        view.RaiseWanted = height ?? 0;
    }

    /// <summary>Under a piece of the screen nobody could read a name, nor the piece. The target's stands in his window, too.</summary>
    void HideCovered()
    {
        var height = ((UiRect)Transform).Size.Y;
        foreach (var view in views)
        {
            view.IsCovered = view.Rank is PlateRank.Target or > PlateRank.Pointed && Covers?.Invoke(view.AreaOn(height, view.IsCovered ? Sway : 0)) == true;
            // What he says finds its own place.
            if (view is { IsCovered: true, Speaks: true })
                view.Room = PlateRoom.None;
            view.TakePlace();
            view.Owner.ActiveSelf = !view.IsCovered || view.Speaks;
        }
    }

    /// <param name="room">Units that must be free around it.</param>
    /// <returns>How far it has to be raised; null where nobody would find whose name it is.</returns>
    float? FreeHeight(NameplateView view, float room)
    {
        var height = 0f;
        for (var i = 0; i < settled.Count; i++)
        {
            if (settled[i].TopIfMet(view, height, room) is not { } top)
                continue;
            height = top + Between + room;
            if (height > (view.Rank == PlateRank.Target ? MostTargetRaise : MostRaise))
                return null;
            // Higher up others may be in the way.
            i = -1;
        }
        return height;
    }
}
