/*
 * Holds the shown map's picture and turns places into pixels and pointer events into actions.
 * ShowMap sets the map or dungeon, its bounds, MapId and Mode together, and then has tiles, signs,
 * monsters and marks drawn from them. Each scroll goes through the sheet and is followed by
 * LayoutTiles, so that the tiles match the new position. OnViewDown remembers what was pressed,
 * OnViewDrag notes a drag, and OnViewUp decides from both what the touch meant. BuildView must
 * have run before any of this.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The shown map's picture in its view: tiles, scrolling, places and pixels, and what the pointer does.
public sealed partial class ZyrWorldMapWindow
{
    UiRect view = null!, zoneLayer = null!, monsterLayer = null!,
        pointLayer = null!, markLayer = null!;
    MapTouch touch = null!;
    MapSheet sheet = null!;
    MapTiles tiles = null!;
    LocalSigns signs = null!;
    /// <summary>
    /// Bounds of the map in map or dungeon; pixels come out wrong if it doesn't change along with
    /// them.
    /// </summary>
    MapBounds bounds;

    /// <summary>
    /// What lay under the pointer at the press; OnViewUp takes and clears it. At most one of the
    /// two is set.
    /// </summary>
    LocalSign? pressedIcon;
    MonsterShown? pressedMonster;
    bool viewDragged;

    /// <summary>Where the picture's top left lies in the view; never positive.</summary>
    public int ScrollX => sheet.ScrollX;
    public int ScrollY => sheet.ScrollY;

    /// <summary>Shows a map; one that no table has changes nothing.</summary>
    public void ShowMap(int id)
    {
        var mode = WorldMapData.ModeOf(id);
        // At most one of floor and field is found, and the other stays null; later code tells
        // dungeon from field by that.
        var floor = mode == WorldMapMode.Dungeon ? data.Dungeon(id) : null;
        var field = mode == WorldMapMode.Dungeon ? null : data.Map(id);
        if (floor == null && field == null || built == null)
            return;
        (dungeon, map) = (floor, field);
        bounds = floor != null ? WorldMapData.BoundsOf(floor) : WorldMapData.BoundsOf(field!);
        // Showing the same map again keeps the player's scroll position.
        if (id != MapId)
            sheet.ScrollTo(0, 0);
        (MapId, Mode) = (id, mode);
        // Its signs are used again.
        tip?.EndPeek();
        // ExplainPointed compares rectangles, and a reused one may now carry another sign. Without
        // the reset it would take that for the one already explained.
        explained = null;
        sheet.SetPicture(bounds.DrawX, bounds.DrawY);
        LayoutTiles(force: true);
        ShowSigns();
        Fortress!.Build(id, field);
        // Reads MapId and Mode, so it must come after they are set.
        RefreshMonsters();
        RefreshFloor();
        RefreshTitle();
        RefreshControls();
        RenderMarks();
    }

    /// <summary>Opens the small window at a place of the field; false when the map has no such place.</summary>
    public bool ShowFieldPlace(int region, float x, float z)
    {
        Open();
        if (!Small)
            ToggleSize();
        following = Following.No;
        ShowMap(WorldMapData.WorldMapId);
        RefreshControls();
        // On false the window is already open and shows the world's map; only the centring is left
        // out.
        if (!FieldPixel(region, x, z, out var px, out var py))
            return false;
        CentreOn(px, py);
        RenderMarks();
        return true;
    }

    /// <summary>The pixel of a place on the field; false on maps of dungeons.</summary>
    public bool FieldPixel(int region, float x, float z, out float px, out float py)
    {
        (px, py) = (0, 0);
        // Refused places give (0, 0). On a dungeon's floor map is null, so no place passes.
        if (map == null || region == 0 || WorldMapData.IsDungeonRegion(region) || !float.IsFinite(x) || !float.IsFinite(z))
            return false;
        WorldMapData.PixelOf(bounds, region, x, z, out px, out py);
        return float.IsFinite(px) && float.IsFinite(py);
    }

    /// <summary>The pixel under a finger or button that is held on the map.</summary>
    public bool FingerPoint(out float px, out float py)
    {
        (px, py) = (0, 0);
        // The pattern also covers a touch that doesn't exist yet, before BuildView.
        return touch is { Down: true } && PicturePoint(touch.LastScreen, out px, out py);
    }

    /// <summary>The pixel that the player points at: under the mouse, or under his finger.</summary>
    public bool PointedPixel(out float px, out float py)
    {
        (px, py) = (0, 0);
        return touch.Pointed is { } at && PicturePoint(at, out px, out py);
    }

    public void PlaceCentred(UiRect? rect, float px, float py, float width, float height)
    {
        // Px and py are the middle: a width of 30 at px 100 starts at 85. A null rect is passed
        // over.
        if (rect != null)
            Place(rect, px - width / 2, py - height / 2, width, height);
    }

    public Vector2 ScreenOf(float px, float py) => sheet.ScreenOf(px, py);

    void BuildView(UiRect root)
    {
        // Laid out at the size of the big view.
        view = PcLayoutBuilder.Place(root, "View", ViewX, ViewY, WorldMapData.BigViewWidth, WorldMapData.BigViewHeight, Scale);
        view.Owner.Add<Picture>(static back => back.Color = new(0.03f, 0.04f, 0.05f, 1));
        view.Owner.Add<ClipMask>();
        touch = view.Owner.Add<MapTouch>(touch => (touch.Pressed, touch.Dragged, touch.Released, touch.RightTapped) = (OnViewDown, OnViewDrag, OnViewUp, OnViewRightTapped));
        sheet = new(view, Scale);
        // The layers are made from the lowest to the highest. Monsters come after the signs, and
        // OnViewDown relies on that when it tests monsters first.
        var ground = sheet.Ground;
        tiles = new(sheet, Layer(ground, "Tiles"), Scale);
        zoneLayer = Layer(ground, "Overlays");
        signs = new(Context, Layer(ground, "Info"), Layer(ground, "Labels"));
        monsterLayer = Layer(ground, "Monsters");
        pointLayer = Layer(ground, "Return points");
        Fortress = new(Layer(ground, "Fortress"), Scale) { Data = FortressData, RefOf = id => Context.Data?.GetObject(id) };
        markLayer = Layer(ground, "Marks");
    }

    /// <summary>
    /// A layer has no size of its own; its children are placed from its top left corner in the
    /// picture's pixels.
    /// </summary>
    UiRect Layer(UiRect parent, string name) => PcLayoutBuilder.Place(parent, name, 0, 0, 0, 0, Scale);

    void Place(UiRect rect, float x, float y, float width, float height) => PcLayoutBuilder.Place(rect, x, y, new(width, height), Scale);

    /// <summary>Brings a pixel to where the guide shows things.</summary>
    void ScrollTo(int px, int py)
    {
        // GuideScroll works out the scroll position from the pixel, the window's size and the
        // picture's size.
        WorldMapData.GuideScroll(px, py, Small, ViewWidth, ViewHeight, bounds.DrawX, bounds.DrawY, out var x, out var y);
        sheet.ScrollTo(x, y);
        LayoutTiles(force: false);
    }

    void CentreOn(float px, float py)
    {
        sheet.CentreOn(px, py);
        LayoutTiles(force: false);
    }

    void LayoutTiles(bool force) => tiles.Layout(map, dungeon, force);

    bool MyPixel(out float px, out float py)
    {
        (px, py) = (0, 0);
        // False without a player, or when his place isn't on the shown map.
        return State.HasMe && PixelOfField(State.MyRegion, State.MyX, State.MyZ, out px, out py);
    }

    /// <summary>The pixel of any place; on maps of the field, dungeons are where they are entered.</summary>
    bool PixelOfField(int region, float x, float z, out float px, out float py)
    {
        (px, py) = (0, 0);
        if (dungeon != null)
        {
            // Only the low 16 bits are compared, so a region read as -32767 equals a code of
            // 32769.
            if ((ushort)region != (ushort)dungeon.Code)
                return false;
            WorldMapData.DungeonPixelOf(dungeon, bounds, region, x, z, out px, out py);
            return true;
        }
        if (map == null)
            return false;
        // On a field map a dungeon's region is replaced by a point on the world; if none is known,
        // the place has no pixel.
        if (!WorldMapData.IsDungeonRegion(region))
            WorldMapData.PixelOf(bounds, region, x, z, out px, out py);
        else if (data.DungeonWorldPoint(region, out var mapX, out var mapZ))
            WorldMapData.PixelOfMapUnits(bounds, mapX, mapZ, out px, out py);
        else
            return false;
        return true;
    }

    bool PicturePoint(Vector2 screen, out float px, out float py) => sheet.PointAt(screen, out px, out py);

    void OnViewDown(Vector2 screen)
    {
        // Each press starts afresh: the open list goes and no point stays marked until the release
        // finds one.
        if (Picking)
        {
            HideChoices();
            pointMarked.Clear();
        }
        if (AutoMode)
        {
            Browse();
            RefreshControls();
        }
        viewDragged = false;
        pressedMonster = PicturePoint(screen, out var px, out var py) ? MonsterAt(px, py) : null;
        // Beasts' marks lie above the map's own signs.
        pressedIcon = pressedMonster == null ? signs.At(screen) : null;
    }

    void OnViewDrag(Vector2 delta)
    {
        // One drag event is enough for the release no longer to count as a tap.
        viewDragged = true;
        sheet.Drag(delta);
        LayoutTiles(force: false);
    }

    void OnViewUp(Vector2 screen)
    {
        // Copied and cleared first, since what follows may show another map, whose signs reuse the
        // old ones.
        var (icon, monster, dragged) = (pressedIcon, pressedMonster, viewDragged);
        (pressedIcon, pressedMonster, viewDragged) = (null, null, false);
        sheet.EndDrag();
        if (Picking)
        {
            // A release on a point opens its list even after a drag, while a tip needs a tap.
            // Signs aren't followed during a pick.
            if (!ReleaseOnPoint(screen) && !dragged)
                TapTip(screen, icon, monster);
            return;
        }
        // A drag only scrolls, and a tap that TapTaken claims goes no further.
        if (dragged || TapTaken(screen))
            return;
        TapTip(screen, icon, monster);
        if (icon != null && Mode == WorldMapMode.World)
        {
            // The finger must still be on the sign it pressed; sliding off cancels the tap.
            if (signs.At(screen) == icon)
                Follow(icon.Row);
        }
        else if (icon == null && monster == null)
            ShowGo(screen);
    }

    void OnViewRightTapped(Vector2 screen)
    {
        if (!Picking)
            TapTaken(screen);
    }

    /// <summary>Opens the map that a sign on the world's map stands for.</summary>
    void Follow(Formats.WorldMapLocalInfo sign)
    {
        // Signs of a fortress open no map; ExplainPointed tells about them while they are held.
        if (sign.LinkOrArrow < 1 || WorldMapData.IsFortressMap(sign.LinkOrArrow))
            return;
        // ShowMap would ignore an unknown map by itself, but Centre would still move the one that
        // is shown.
        if (WorldMapData.IsDungeonMap(sign.LinkOrArrow) ? data.Dungeon(sign.LinkOrArrow) == null : data.Map(sign.LinkOrArrow) == null)
            return;
        ShowMap(sign.LinkOrArrow);
        Centre();
    }
}
