/*
 * Builds and runs the minimap panel: frame, buttons, captions, zoom and the choice between field
 * and dungeon. The constructor creates the rects in an order that the Build methods rely on, and
 * Layout fits the panel to the screen. Update drives a frame: it steps the zoom, has ShowField or
 * ShowDungeon set texts and ground, turns the arrow and passes the player's place on to dots and
 * marks. The shown fields remember what was last written, so that coordinates, floor text and tile
 * names are made again only after a change; field and dungeon reset each other's.
 */
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The round map of the ground around the player, at the screen's top right. Its own units are desktop pixels.</summary>
public sealed partial class ZyrMinimap
{
    // Its sizes are those of the other panels; laid out, it is a little smaller.
    const float PanelScale = ZyrHud.Scale, SizeShare = 0.9f;
    /// <summary>
    /// Left and RightMargin add up to Width: the panel hangs 11 units over the screen's right edge
    /// and takes 129 of it.
    /// </summary>
    const float Width = 140, Height = 184, Left = 129, RightMargin = 11;

    // Down to the end of its lowest button.
    const float UsedHeight = 172;
    /// <summary>
    /// No coordinate equals it, so the next field frame writes both texts.
    /// </summary>
    const int Unknown = int.MinValue;

    static readonly Vector4 Gold = new(0.9372549f, 0.85490197f, 0.6431373f, 1);
    /// <summary>
    /// Shared by the static sizes below, which can be asked without a panel; 0 means that Layout
    /// has not run yet.
    /// </summary>
    static float layoutScale;

    readonly HudKit kit = new(PanelScale, null);
    readonly PcText title, xText, yText, floorText;
    readonly UiRect map, marks, arrow, badge;

    (int X, int Y) shownPlace = (Unknown, Unknown);
    string? shownRoom;
    (string? Folder, string? Name) shownFloor;

    public ZyrMinimap(UiRect parent)
    {
        Root = kit.Window(parent, "Minimap", Vector2.One, new(0, 1), -Left, 0, Width, Height, blocksTouches: false);
        Root.Owner.Add<Canvas>();
        HudKit.MakeButton(Root, null, OpenMap);
        map = Place("Map", 14, 57, 105, 105);
        map.Owner.Add<CircleMask>();
        ZyrUi.Fill(ZyrUi.Rect(map, "Back")).Owner.Add<Picture>(static black => (black.Color, black.TakesTouches) = (new(0, 0, 0, 1), false));
        // Needs map, as the tiles and dots hang under it and are cut by its circle; the marks hang
        // under Root instead, so those on the rim stay whole.
        BuildTiles();
        BuildSigns();
        HudKit.SetPicture(ZyrUi.Fill(ZyrUi.Rect(Root, "Frame")), Pictures + "window.ddj");
        marks = Middle(Root, "Marks");
        marks.AnchorMin = marks.AnchorMax = new(0, 1);
        // The map's centre: 14 + 105 / 2 = 66.5 across and 57 + 105 / 2 = 109.5 down.
        marks.AnchoredPosition = new Vector2(66.5f, -109.5f) * PanelScale;
        HudKit.MakeButton(Place("MapButton", 99, 47, 24, 24), Pictures + "map_button.ddj", OpenMap);
        BuildMarks();
        arrow = Middle(marks, "Me");
        arrow.SizeDelta = new(MinimapRules.ArrowSize * PanelScale);
        HudKit.SetPicture(arrow, Pictures + "sign_character.ddj");

        title = kit.Label(Root, "", 12, 9, 104, 12, Alignment.MiddleCenter, Gold, 0);
        xText = kit.Label(Root, "", 8, 32, 56, 11, Alignment.MiddleCenter, Vector4.One, 0);
        yText = kit.Label(Root, "", 67, 32, 56, 11, Alignment.MiddleCenter, Vector4.One, 0);
        // The touch areas of the two buttons meet without overlapping: this one gives up 4 units
        // below and ends at 136 + 20 - 4 = 152, where the other begins.
        ZoomButton("mm_zoomin", 107, 136, new(10, 12, 4, -4), () => ZoomTarget = MinimapRules.ZoomIn(ZoomTarget));
        ZoomButton("mm_zoomout", 90, 152, new(12, 0, 2, 8), () => ZoomTarget = MinimapRules.ZoomOut(ZoomTarget));
        badge = Place("DungeonFloor", 1, 42, 32, 32);
        HudKit.SetPicture(badge, Pictures + "dungeonfloor.ddj");
        floorText = kit.Label(Root, "", 1, 54, 32, 14, Alignment.UpperCenter, Gold, 0);
        ShowFloor(false);
        // A value left by an earlier panel must not count before this one is laid out.
        layoutScale = 0;
    }

    public UiRect Root { get; }
    public Action? MapButtonTapped { get; set; }

    /// <summary>Units of the panel that a region takes, and those that it is on its way to.</summary>
    public float Zoom { get; private set; } = MinimapRules.PhoneZoomStart;
    public float ZoomTarget { get; private set; } = MinimapRules.PhoneZoomStart;

    /// <summary>Width that it takes at the screen's right, in canvas units.</summary>
    public static float LeftUnits => Scale * Left;

    /// <summary>What it takes of the screen, in canvas units.</summary>
    public static Vector2 Room => new Vector2(Width, UsedHeight) * Scale;

    /// <summary>Canvas units of one of its own units.</summary>
    public static float Scale => layoutScale > 0 ? layoutScale : PanelScale;

    const string Pictures = @"interface\minimap\mm_";

    public void Layout(float hudHeight)
    {
        // The height only tells whether there is a screen to lay out for; no size is derived from
        // it.
        if (hudHeight <= 1 || Root.Owner.Gone)
            return;
        layoutScale = PanelScale * SizeShare;
        Root.Pivot = Vector2.One;
        Root.AnchoredPosition = new(MathF.Round(RightMargin * layoutScale), 0);
        Root.LocalScale = new(SizeShare, SizeShare, 1);
    }

    /// <summary>Once a frame.</summary>
    /// <param name="others">Who stands around, in the scene.</param>
    /// <param name="local">The player's place in the region.</param>
    /// <param name="facing">Where he looks.</param>
    /// <param name="place">His place in the scene.</param>
    public void Update(int region, string zoneName, IReadOnlyList<(Vector3 Place, MapSign Sign)> others, Vector3 local, Vector3 facing, Vector3 place)
    {
        // Comes first, so that ground, dots and marks of a frame share one zoom.
        Zoom = MinimapRules.StepZoom(Zoom, ZoomTarget, Clock.UnscaledDelta * 1000);
        var inDungeon = WorldMapData.IsDungeonRegion(region);
        if (inDungeon)
            ShowDungeon(region, place);
        else
            ShowField(region, zoneName, local);
        ShowFloor(inDungeon);
        // Without a direction the arrow keeps its last angle; facing along X gives 0 degrees,
        // along Z 90.
        if (facing.LengthSquared() > 0.000001f)
            arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(facing.Z, facing.X));
        ShowSigns(others, place);
        ShowMarks(place);
    }

    /// <summary>
    /// Forgetting room and floor makes ShowDungeon write its texts anew even when he returns to the
    /// same dungeon.
    /// </summary>
    void ShowField(int region, string zoneName, Vector3 local)
    {
        (shownRoom, shownFloor) = (null, default);
        ShowTiles(FieldTiles, Formats.MapConstants.RegionX(region), Formats.MapConstants.RegionY(region), local.X, local.Z);
        title.Text = zoneName;
        WorldMapData.MapUnits(region, local.X, local.Z, out var x, out var y);
        if (shownPlace == ((int)x, (int)y))
            return;
        shownPlace = ((int)x, (int)y);
        xText.Write($"X:{shownPlace.X}");
        yText.Write($"Y:{shownPlace.Y}");
    }

    void ShowDungeon(int region, Vector3 place)
    {
        var dungeon = ZyrDungeon.For(region);
        var block = dungeon?.RoomAt(place);
        // A place without a named room leaves the last title standing.
        if (dungeon?.Dof.RoomNameOf(block) is { } room && room != shownRoom)
            title.Text = dungeon.Label(shownRoom = room);
        var floor = (Folder: dungeon?.MinimapFolder, Name: dungeon?.Dof.FloorNameOf(block));
        if (floor != shownFloor)
        {
            shownFloor = floor;
            floorText.Text = dungeon?.Label(floor.Name) ?? "";
            dungeonTiles = string.IsNullOrEmpty(floor.Folder) || string.IsNullOrEmpty(floor.Name) ? null : $@"minimap_d\{floor.Folder}\{floor.Name.ToLowerInvariant()}_";
        }
        // Rounded down, not towards zero: at -0.25 regions the column is -1 and the offset 0.75 of
        // a region, and the picture's column is 127.
        int column = (int)MathF.Floor(place.X / MinimapRules.RegionUnits), row = (int)MathF.Floor(place.Z / MinimapRules.RegionUnits);
        // After the field shownFloor is default while dungeonTiles may still name the last
        // dungeon; the check keeps those pictures away until a floor is known.
        ShowTiles(shownFloor == default ? null : dungeonTiles, column + DungeonMiddle, row + DungeonMiddle, place.X - column * MinimapRules.RegionUnits, place.Z - row * MinimapRules.RegionUnits);
        shownPlace = (Unknown, Unknown);
        xText.Text = yText.Text = "";
    }

    void ShowFloor(bool shown) => badge.Owner.ActiveSelf = floorText.Owner.ActiveSelf = shown;

    void OpenMap() => MapButtonTapped?.Invoke();

    UiRect Place(string name, float x, float y, float w, float h)
    {
        var rect = ZyrUi.Rect(Root, name);
        kit.Place(rect, x, y, w, h);
        return rect;
    }

    /// <summary>A point in the middle of its parent.</summary>
    static UiRect Middle(UiRect parent, string name)
    {
        var rect = ZyrUi.Rect(parent, name);
        rect.Hang(new(0.5f), default, default);
        return rect;
    }

    /// <param name="grow">How far its touches reach to the left, up, to the right and down.</param>
    void ZoomButton(string name, float x, float y, Vector4 grow, Action action)
    {
        var button = Place(name, x, y, 20, 20);
        HudKit.MakeButton(button, $@"interface\minimap\{name}.ddj", action);
        var touch = ZyrUi.Rect(button, "Touch");
        ZyrUi.Anchor(touch, Vector2.Zero, Vector2.One, new Vector2(-grow.X, -grow.W) * PanelScale, new Vector2(grow.Z, grow.Y) * PanelScale);
        // Invisible, yet it takes the touches around the small button.
        touch.Owner.Add<Picture>(static clear => clear.Color = default);
    }
}
