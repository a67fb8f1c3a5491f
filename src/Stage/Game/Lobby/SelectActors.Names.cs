namespace ZyrMobile.Stage.Game.Lobby;

// Whose names show over their heads.
sealed partial class SelectActors
{
    int hovered = -1;

    /// <summary>All names show, not only that of whom the pointer is on.</summary>
    public bool AllNamed { get; set; }

    /// <summary>Shows the name of whom the pointer is on.</summary>
    public void Hover()
    {
        var now = PointerPosition() is { } point ? At(point, nearest: false) : -1;
        if (AllNamed)
            for (var i = FirstShown; i < EndOfShown; i++)
                if (all[i].Model != null)
                    all[i].ShowName(true);
        if (now == hovered)
            return;
        if (!AllNamed && (uint)hovered < (uint)all.Count)
            all[hovered].ShowName(false);
        hovered = now;
        if (hovered >= 0)
            all[hovered].ShowName(true);
    }

    /// <summary>Whoever the pointer is on is named again after this.</summary>
    public void HideNames()
    {
        hovered = -1;
        foreach (var actor in all)
            actor.ShowName(false);
    }

    void PlaceName(int index, SelectActor actor)
    {
        if (actor.Alpha.Value == 0 || actor.NameAlpha.Value == 0 || index / PerPage != Page || !actor.Model.Lives())
        {
            actor.Label?.Hide();
            return;
        }
        var size = actor.Character.Scale == byte.MaxValue ? 0 : LobbyProtocol.HeightFactor(actor.Character.Scale);
        var head = flight.PointOf(actor.Place) + new Vector3(0, size * (actor.Female ? LobbyNameLabel.AboveWoman : LobbyNameLabel.AboveMan), 0);
        if (flight.Project(head, out var at))
            (actor.Label ??= new(names, actor.Character.Name)).Show(at.X, at.Y, actor.NameAlpha.Value, layout.Scale);
        else
            actor.Label?.Hide();
    }
}
