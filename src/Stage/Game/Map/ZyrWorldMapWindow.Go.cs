using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// A tapped point with its flag, from where the player may be sent there; and the way that he walks.
public sealed partial class ZyrWorldMapWindow
{
    const int MaxRouteDots = 400, DotSpacing = 7, DotSize = 5;
    const int GoWidth = 84, GoHeight = 22, GoGap = 4, GoFont = 13;

    UiRect? goLayer, flag, walkFlag;
    Button? goButton;
    SignLayer? dots;
    (int Region, float X, float Z)? tapped;

    /// <summary>Asked before the map itself answers a tap; region 0 beside the land. True when it was for him.</summary>
    public Func<int, float, float, bool>? FieldTapped { get; set; }

    /// <summary>Walks the player to a place.</summary>
    public Action<int, float, float>? GoRequested { get; set; }

    /// <summary>The way that he is walking by himself.</summary>
    public Func<IReadOnlyList<(int Region, float X, float Z)>?>? Route { get; set; }

    /// <summary>Where that leads, also when the walk was begun elsewhere.</summary>
    public Func<(int Region, float X, float Z)?>? Goal { get; set; }

    /// <summary>Taps a pixel of the map, for tests and journeys.</summary>
    public string DebugTapGo(float px, float py)
    {
        tapped = null;
        ShowGo(ScreenOf(px, py));
        return tapped is { } at ? string.Create(CultureInfo.InvariantCulture, $"region {at.Region} ({at.X:0}, {at.Z:0})") : "no field point";
    }

    public string DebugTapGoNearMe(float dx, float dy) => MyPixel(out var px, out var py) ? DebugTapGo(px + dx, py + dy) : "no mark of mine";

    bool TapTaken(Vector2 screen)
    {
        if (FieldTapped == null || map == null)
            return false;
        var at = FieldAt(screen) ?? default;
        try
        {
            return FieldTapped(at.Region, at.X, at.Z);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a tap on the map failed", failure);
            return false;
        }
    }

    (int Region, float X, float Z)? FieldAt(Vector2 screen) =>
        PicturePoint(screen, out var px, out var py) && WorldMapData.FieldOfPixel(bounds, px, py, out var region, out var x, out var z) ? (region, x, z) : null;

    void ShowGo(Vector2 screen)
    {
        if (GoRequested == null)
            return;
        var at = map != null ? FieldAt(screen) : null;
        // All floors of a dungeon have one code, and nothing tells a way to the others.
        if (dungeon != null && State.HasMe && (ushort)State.MyRegion == (ushort)dungeon.Code && WorldMapData.FloorMatches(dungeon, State.FloorText) &&
            PicturePoint(screen, out var px, out var py))
        {
            WorldMapData.DungeonPointOfPixel(dungeon, bounds, State.MyRegion, px, py, out var x, out var z);
            at = (State.MyRegion, x, z);
        }
        if (at == null)
            return;
        tapped = at;
        EnsureGo();
        RenderGo();
    }

    void EnsureGo()
    {
        if (goLayer != null)
            return;
        goLayer = Layer(sheet.Ground, "Go");
        dots = Layer(goLayer, "Route").Owner.Add<SignLayer>(layer => (layer.Texture, layer.TakesTouches) = (MapFlag.Dot, false));
        walkFlag = MakeFlag("WalkFlag");
        flag = MakeFlag("Flag");
        goButton = PcLayoutBuilder.TextButton(goLayer, "Go here", 0, 0, GoWidth, GoHeight, Scale, PressGo);
        goButton.Owner.GetBelow<PcText>(inactiveToo: true)!.Size = ZyrUi.FontSize(GoFont, Scale);
    }

    void PressGo()
    {
        if (tapped is not { } at)
            return;
        tapped = null;
        GoRequested?.Invoke(at.Region, at.X, at.Z);
        RenderGo();
    }

    void RenderGo()
    {
        var route = Route?.Invoke();
        if (goLayer == null && route is { Count: > 0 })
            EnsureGo();
        if (goLayer == null)
            return;
        goLayer.Owner.Index = int.MaxValue;
        ShowFlag(walkFlag!, Goal?.Invoke());
        goButton!.Owner.ActiveSelf = ShowFlag(flag!, tapped);
        PlaceGoButton(flag!.AnchoredPosition / Scale);
        ShowRoute(route);
    }

    bool ShowFlag(UiRect pole, (int Region, float X, float Z)? at)
    {
        float px = 0, py = 0;
        var isShown = at is { } place && PixelOfField(place.Region, place.X, place.Z, out px, out py);
        pole.Owner.ActiveSelf = isShown;
        if (isShown)
            pole.AnchoredPosition = PcLayoutBuilder.Snap(new Vector2(px, -py) * Scale);
        return isShown;
    }

    /// <summary>Below the point; it stays whole where the view ends.</summary>
    void PlaceGoButton(Vector2 point)
    {
        var (x, y) = (point.X - GoWidth / 2f, GoGap - point.Y);
        if (new Area(-ScrollX, -ScrollY, ViewWidth, ViewHeight).Contains(new(point.X, -point.Y)))
            (x, y) = (Math.Clamp(x, -ScrollX, -ScrollX + ViewWidth - GoWidth), Math.Min(y, -ScrollY + ViewHeight - GoHeight));
        Place((UiRect)goButton!.Transform, x, y, GoWidth, GoHeight);
    }

    void ShowRoute(IReadOnlyList<(int Region, float X, float Z)>? route)
    {
        var (left, along) = (MaxRouteDots, 0f);
        Vector2? last = null;
        for (var i = 0; i < route?.Count && left > 0; i++)
        {
            if (!PixelOfField(route[i].Region, route[i].X, route[i].Z, out var px, out var py))
            {
                last = null;
                continue;
            }
            var next = new Vector2(px, -py);
            if (last is { } from)
            {
                // Dots keep their distance across corners.
                var length = Vector2.Distance(from, next);
                for (; along < length && left > 0; along += DotSpacing, left--)
                    dots!.Add(Vector2.Lerp(from, next, along / length) * Scale, DotSize * Scale);
                along -= length;
            }
            last = next;
        }
        dots!.Commit();
    }

    UiRect MakeFlag(string name)
    {
        var rect = PcLayoutBuilder.Place(goLayer!, name, 0, 0, MapFlag.Width, MapFlag.Height, Scale);
        rect.Pivot = new(0.1f, 0); // the foot of the pole
        rect.Owner.Add<Picture>(static cloth => (cloth.Texture, cloth.TakesTouches) = (MapFlag.Picture, false));
        return rect;
    }
}
