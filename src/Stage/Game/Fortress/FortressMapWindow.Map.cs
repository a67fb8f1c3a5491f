using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The map itself: it can be moved, and its structures chosen and explained.
sealed partial class FortressMapWindow
{
    const int ViewX = 18, ViewY = 47, ViewWidth = 608, ViewHeight = 386, IconSize = 24, RingSize = 32;
    const string RingDdj = @"icon\strut_effect.ddj";

    MapSheet sheet = null!;
    MapTiles? tiles;
    LocalSigns signs = null!;
    ZyrWorldMapFortress drawn = null!;
    MapTouch touch = null!;
    Picture ring = null!;
    HelpBubble? tip;
    WorldMapInfo? map;
    MapBounds bounds;

    /// <summary>What was known when the window opened: damage from before is no attack.</summary>
    int opened;

    /// <summary>The structure or sign under the pointer, and since when.</summary>
    object? pointed;
    double pointedSince;
    object? pressed;
    bool dragged;

    WorldMapData? Maps => Feature.Maps?.MapData;
    bool IsOwner => Feature.MyGuildName.Length > 0 && Feature.OwnerOf(asked.Fortress) == Feature.MyGuildName;
    bool IsOwnerSide => Feature.OwnerOf(asked.Fortress) is { Length: > 0 } owner && (owner == Feature.MyGuildName || Feature.InMyUnion(owner));

    /// <summary>The server has told how strong things are since the window opened.</summary>
    bool HasNews => Structures.StrengthNews != opened;

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (!IsOpen || map == null)
            return;
        tiles!.Layout(map, dungeon: null, force: false);
        drawn.Tick(Clock.UnscaledDelta);
        drawn.Render(map.Id, PixelOf);
        Explain();
    }

    void BuildView(PcWindow window)
    {
        var frame = window.Find(Prefix + "FRAME");
        var view = PcLayoutBuilder.Place(frame?.ParentRect ?? window.Root, "Map", ViewX, ViewY, ViewWidth, ViewHeight, Context.Scale);
        if (frame != null)
            view.Owner.Index = frame.Owner.Index + 1;
        view.Owner.Add<Picture>(static back => back.Color = default);
        view.Owner.Add<ClipMask>();
        touch = view.Owner.Add<MapTouch>(touch => (touch.Pressed, touch.Dragged, touch.Released) = (OnPressed, OnDragged, OnReleased));
        sheet = new(view, Context.Scale);
        sheet.SetView(ViewWidth, ViewHeight);
        tiles = new(sheet, Layer("Tiles"), Context.Scale);
        signs = new(Context, Layer("Signs"), Layer("Texts"));
        drawn = new(Layer("Structures"), Context.Scale) { Data = Structures, RefOf = id => Data?.GetObject(id) };
        ring = Layer("Ring").Owner.Add<Picture>(static ring => (ring.Texture, ring.TakesTouches) = (ZyrUiTextures.Get(RingDdj), false));
        tip = new(Context.Root, "Structure tooltip", Context.Scale);

        UiRect Layer(string name) => PcLayoutBuilder.Place(sheet.Ground, name, 0, 0, 0, 0, Context.Scale);
    }

    void RedrawMap()
    {
        if (map == null && MapHere() is { } here)
            ShowMap(here);
        drawn.OnShow(IsOwnerSide && HasNews);
        drawn.Build(map?.Id ?? 0, map);
        // A click may come before the next frame places them.
        drawn.ShowsAttacks = HasNews;
        drawn.Render(map?.Id ?? 0, PixelOf);
        ring.IsEnabled = ring.Texture != null && IsOwner && selected != null && PixelOf(selected, out var px, out var py) && Place(ring, px - RingSize / 2, py - RingSize / 2, RingSize, RingSize);
    }

    void ShowMap(WorldMapInfo wanted)
    {
        map = wanted;
        bounds = WorldMapData.BoundsOf(map);
        sheet.SetPicture(bounds.DrawX, bounds.DrawY);
        signs.Show(Maps!, map.Id);
        if (Here(out var region, out var x, out var z))
        {
            WorldMapData.PixelOf(bounds, region, x, z, out var px, out var py);
            sheet.CentreOn(px, py);
        }
        tiles!.Layout(map, dungeon: null, force: true);
    }

    /// <summary>The player's surroundings, or the whole world.</summary>
    WorldMapInfo? MapHere() => Maps?.Map(!Here(out var region, out var x, out var z) ? WorldMapData.WorldMapId
        : Maps.LocalMapAt(region, x, z) is not 0 and var local ? local : Maps.FortressMapAt(region));

    bool Here(out int region, out float x, out float z)
    {
        (region, x, z) = (0, 0, 0);
        if (Feature.Services.Player is not { Gone: false } me)
            return false;
        region = Feature.Services.RegionOf(me.Position, out var local);
        (x, z) = (local.X, local.Z);
        return region != 0;
    }

    bool Place(Picture which, float x, float y, float width, float height)
    {
        PcLayoutBuilder.Place(which.Rect, x, y, new(width, height), Context.Scale);
        return true;
    }

    bool PixelOf(FortressZone zone, out float px, out float py)
    {
        (px, py) = (0, 0);
        if (zone.Place is not { } place)
            return false;
        WorldMapData.PixelOf(bounds, place.Region, place.X, place.Z, out px, out py);
        return true;
    }

    /// <summary>The structure at a point of the screen, or a sign of the world's map that leads somewhere; nobody chooses or explains barricades.</summary>
    object? FindAt(Vector2 screen)
    {
        if (map is { Id: WorldMapData.WorldMapId })
            return signs.At(screen) is { Row.LinkOrArrow: > 0 } sign ? sign : null;
        return map != null && sheet.PointAt(screen, out var px, out var py) && drawn.StructureAt(px, py) is { } zone ? zone : null;
    }

    bool IsOnBarricade(Vector2 screen) => map != null && sheet.PointAt(screen, out var px, out var py) && drawn.HasBarricadeAt(px, py);

    void OnPressed(Vector2 screen)
    {
        // Whoever presses a barricade doesn't mean what stands behind it.
        (pressed, dragged, pointed) = (IsOnBarricade(screen) ? null : FindAt(screen), false, null);
        tip?.Hide();
    }

    void OnDragged(Vector2 delta)
    {
        dragged = true;
        tip?.Hide();
        sheet.Drag(delta);
    }

    void OnReleased(Vector2 screen)
    {
        sheet.EndDrag();
        // Whoever held it wanted to read about it.
        if (dragged || tip is { IsOpen: true })
            return;
        var tapped = Equals(FindAt(screen), pressed) ? pressed : null;
        if (tapped is LocalSign { Row.LinkOrArrow: <= WorldMapData.LastLocalMap and var link } && Maps!.Map(link) is { } next)
            ShowMap(next);
        selected = tapped is FortressZone { IsHeadquarters: false } zone ? zone : null;
        Changed();
    }

    void Explain()
    {
        var now = touch.Pointed is { } at && !(touch.Down && dragged) ? FindAt(at) : null;
        if (!Equals(now, pointed))
        {
            (pointed, pointedSince) = (now, Clock.UnscaledTime);
            tip!.Hide();
        }
        else if (now != null && Clock.UnscaledTime - pointedSince >= TooltipDelay.Held)
        {
            // It is told once, or there is nothing to tell.
            pointedSince = double.PositiveInfinity;
            if (now is FortressZone zone)
                Explain(zone);
            else if (now is LocalSign sign && Feature.About(sign.Row.LinkOrArrow, Maps!) is { Length: > 0 } text && tip!.Show([new(text, FortressMapTooltip.White)]))
            {
                var corners = new Vector2[4];
                sign.Rect.Corners(corners);
                tip.PlaceBeside(corners);
            }
        }
    }

    void Explain(FortressZone zone)
    {
        if (!PixelOf(zone, out var px, out var py)
            || !tip!.Show(FortressMapRules.StructureTooltip(AboutOf(zone), IsOwnerSide, IsOwner, Feature.MyGuildName, key => Context.Say(key, key))))
            return;
        float left = px - IconSize / 2, top = py - IconSize / 2, right = left + IconSize, bottom = top + IconSize;
        tip.PlaceBeside([sheet.ScreenOf(left, bottom), sheet.ScreenOf(left, top), sheet.ScreenOf(right, top), sheet.ScreenOf(right, bottom)]);
    }

    FortressStructureTipInput AboutOf(FortressZone zone)
    {
        var state = Structures.StateOf(zone.Id);
        var row = Data?.GetObject(state.RefObjId);
        var (next, cost, feature) = (prices.Next(state.RefObjId), prices.Cost(state.RefObjId), new List<string>());
        if (FeatureOf(row) is { } skill)
            SkillParams.Lines(skill, id => Data?.Skills?.Get(id), null, buff: false, key => Context.Say(key, key), feature);
        return new()
        {
            NameKey = row?.NameStrId ?? "", HasNext = next != 0, Headquarters = zone.IsHeadquarters, HeadquartersGuild = state.Guild,
            MaxHp = state.MaxHp, Hp = state.Hp, Defense = row?.PhyDef ?? 0, Level = row?.Level ?? 0, FeatureKey = FeatureKey(row), FeatureParams = string.Join('\n', feature),
            Minutes = MinutesLeft(zone.Id), NextReqLevel = prices.Cost(next).ReqLevel, UpgradeGold = cost.Gold, UpgradeGp = cost.Gp,
        };
    }
}
