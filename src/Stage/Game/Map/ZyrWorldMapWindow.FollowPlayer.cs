namespace ZyrMobile.Stage.Game;

// When the map shows the player's place with him in its middle, and when it stays where he has moved it.
public sealed partial class ZyrWorldMapWindow
{
    Following following;

    enum Following
    {
        Yes,

        /// <summary>He looks around in it; his next tap on the ground of the world ends that.</summary>
        Later,
        No,
    }

    /// <summary>Shows the map of the place where the player is, and keeps him in its middle.</summary>
    public bool AutoMode => following == Following.Yes;

    /// <summary>The player tapped the ground of the world: the map follows him again.</summary>
    public void GroundClicked()
    {
        if (!Picking && following == Following.Later)
            following = Following.Yes;
    }

    /// <summary>Shows the map of the player's place, unless he is looking at another one.</summary>
    public void Rebuild()
    {
        if (AutoMode || MapId < 0)
            ShowMap(State.HasMe ? MapOfMyPlace() : WorldMapData.WorldMapId);
    }

    /// <summary>Brings the player to the middle.</summary>
    public void Centre()
    {
        if (MyPixel(out var px, out var py))
            CentreOn(px, py);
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
            following = Following.Later;
    }

    // Who has browsed asks twice before it follows him again.
    void ToggleAuto()
    {
        following = following == Following.No ? Following.Yes : Following.No;
        RefreshControls();
        if (!AutoMode)
            return;
        Rebuild();
        Centre();
    }
}
