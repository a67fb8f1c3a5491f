namespace ZyrMobile.Stage.Game;

// When the map shows the player's place with him in its middle, and when it stays where he has moved it.
public sealed partial class ZyrWorldMapWindow
{
    bool centredOnce;

    /// <summary>The player's own browsing ended the following; his next tap on the ground begins it again.</summary>
    bool manualPick;

    /// <summary>The map of the player's place when he looked around.</summary>
    int browsedFrom = -1;

    /// <summary>Shows the map of the place where the player is, and keeps him in its middle.</summary>
    public bool AutoMode { get; private set; } = true;

    /// <summary>The player tapped the ground of the world: the map follows him again.</summary>
    public void GroundClicked()
    {
        if (!Picking && manualPick && !AutoMode)
            (AutoMode, manualPick) = (true, false);
    }

    /// <summary>Shows the map of the player's place, unless he is looking at another one.</summary>
    public void Rebuild()
    {
        if (AutoMode || MapId < 0)
            ShowMap(State.HasMe ? MapOfMyPlace() : WorldMapData.WorldMapId);
    }

    /// <summary>Brings the player to the middle, or that of a dungeon where he isn't: its rooms lie around it.</summary>
    public void Centre()
    {
        if (MyPixel(out var px, out var py))
            CentreOn(px, py);
        else if (dungeon != null)
            CentreOn(bounds.DrawX / 2f, bounds.DrawY / 2f);
    }

    void CentreAtFirst()
    {
        if (AutoMode || !centredOnce)
            Centre();
        centredOnce |= State.HasMe;
    }

    void FollowPlayer()
    {
        if (!AutoMode || !State.HasMe)
            return;
        var here = MapOfMyPlace();
        if (here != MapId)
            ShowMap(here);
        Centre();
    }

    /// <summary>Around a fortress its own map does, which is smaller than its land.</summary>
    int MapOfMyPlace() => data.ChooseMap(State.MyRegion, State.MyX, State.MyZ, State.FloorText) is not WorldMapData.WorldMapId and var here ? here
        : State.InFortressRegion && WorldMapData.IsFortressMap(MapId) ? MapId : WorldMapData.WorldMapId;

    /// <summary>The player looks around: the map stays where he moves it.</summary>
    void Browse()
    {
        if (AutoMode)
            (AutoMode, manualPick) = (false, true);
        browsedFrom = MapOfMyPlace();
    }

    void ToggleAuto()
    {
        AutoMode = !AutoMode;
        RefreshControls();
        if (!AutoMode)
            return;
        Rebuild();
        Centre();
    }
}
