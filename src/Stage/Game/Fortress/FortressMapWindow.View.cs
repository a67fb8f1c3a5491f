using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The map itself: it can be moved, and its structures chosen and explained.
sealed partial class FortressMapWindow
{
    const int ViewX = 18, ViewY = 47, ViewWidth = 608, ViewHeight = 386, IconSize = 24, RingSize = 32;
    const string RingDdj = @"icon\strut_effect.ddj";

    readonly LatePictures picture = new(1);
    MapSheet sheet = null!;
    LocalSigns signs = null!;
    ZyrWorldMapFortress drawn = null!;
    MapTouch touch = null!;
    Picture ground = null!, ring = null!;
    HelpBubble? tip;
    WorldMapInfo? map;
    MapBounds bounds;

    /// <summary>What lies under the pointer, and since when.</summary>
    FortressZone? pointed;
    double pointedSince;
    FortressZone? pressed;
    bool dragged;

    bool IsOwner => Feature.MyGuildName.Length > 0 && Feature.OwnerOf(asked.Fortress) == Feature.MyGuildName;
    bool IsOwnerSide => Feature.OwnerOf(asked.Fortress) is { Length: > 0 } owner && (owner == Feature.MyGuildName || Feature.InMyUnion(owner));

    /// <summary>Once a frame.</summary>
    public void Tick()
    {
        if (!IsOpen || map == null)
            return;
        ground.Texture = picture.Get(map.Path);
        ground.IsEnabled = ground.Texture != null;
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
        ground = Layer("Ground").Owner.Add<Picture>(static picture => picture.TakesTouches = false);
        signs = new(Context, Layer("Signs"), Layer("Texts"));
        drawn = new(Layer("Structures"), Context.Scale) { Data = Structures, RefOf = id => Data?.GetObject(id) };
        ring = Layer("Ring").Owner.Add<Picture>(static ring => (ring.Texture, ring.TakesTouches) = (ZyrUiTextures.Get(RingDdj), false));
        tip = new(Context.Root, "Structure tooltip", Context.Scale);

        UiRect Layer(string name) => PcLayoutBuilder.Place(sheet.Ground, name, 0, 0, 0, 0, Context.Scale);
    }

    void RedrawMap()
    {
        if (Feature.MapOf(asked.Fortress) is var wanted && wanted != map)
            ShowMap(wanted);
        drawn.Build(map?.Id ?? 0, map);
        drawn.OnShow(IsOwnerSide);
        ring.IsEnabled = ring.Texture != null && IsOwner && selected != null && PixelOf(selected, out var px, out var py) && Place(ring, px - RingSize / 2, py - RingSize / 2, RingSize, RingSize);
    }

    void ShowMap(WorldMapInfo? wanted)
    {
        map = wanted;
        if (map == null)
            return;
        bounds = WorldMapData.BoundsOf(map);
        sheet.SetPicture(bounds.DrawX, bounds.DrawY);
        // The map lies in the top left of its picture.
        float across = Math.Clamp((float)map.PicAreaX / map.TexSizeX, 0, 1), down = Math.Clamp((float)map.PicAreaY / map.TexSizeY, 0, 1);
        ground.Part = new(0, 1 - down, across, down);
        Place(ground, 0, 0, bounds.DrawX, bounds.DrawY);
        signs.Show(Feature.Maps!.MapData!, map.Id);
        if (Feature.Services.Player is { Gone: false } me && Feature.Services.RegionOf(me.Position, out var local) is not 0 and var region)
        {
            WorldMapData.PixelOf(bounds, region, local.X, local.Z, out var px, out var py);
            sheet.CentreOn(px, py);
        }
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

    /// <summary>The structure at a point of the screen; nobody chooses or explains gates.</summary>
    FortressZone? StructureAt(Vector2 screen) => map != null && sheet.PointAt(screen, out var px, out var py) && drawn.At(px, py) is { IsBarricade: false } zone ? zone : null;

    void OnPressed(Vector2 screen)
    {
        (pressed, dragged, pointed) = (StructureAt(screen), false, null);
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
        selected = pressed is { IsHeadquarters: false } && StructureAt(screen) == pressed ? pressed : null;
        Changed();
    }

    void Explain()
    {
        var now = touch.Pointed is { } at && !(touch.Down && dragged) ? StructureAt(at) : null;
        if (now != pointed)
        {
            (pointed, pointedSince) = (now, Clock.UnscaledTime);
            tip!.Hide();
        }
        else if (now != null && !tip!.IsOpen && Clock.UnscaledTime - pointedSince >= ControlTip.HoldSeconds && PixelOf(now, out var px, out var py)
            && tip.Show(FortressMapRules.StructureTooltip(AboutOf(now), IsOwnerSide, IsOwner, Feature.MyGuildName, key => Context.Say(key, key))))
        {
            float left = px - IconSize / 2, top = py - IconSize / 2, right = left + IconSize, bottom = top + IconSize;
            tip.PlaceAtSlot([sheet.ScreenOf(left, bottom), sheet.ScreenOf(left, top), sheet.ScreenOf(right, top), sheet.ScreenOf(right, bottom)]);
        }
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
