using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The large map: the whole world, a part of it or a floor of a dungeon. It follows the player until he looks around in it.
/// Places on it are pixels of the shown map's picture, from its top left.
/// </summary>
public sealed partial class ZyrWorldMapWindow : GameWindow
{
    public const string ControlFile = "worldmapguide.2dt";
    public const int BigWidth = 650, BigHeight = 422, SmallWidth = 268, SmallHeight = 296;

    const int ViewX = 6, ViewY = 34, StripX = 10, StripInset = 21, StripHeight = 34, ButtonSide = 36, EdgeSide = 4;
    const string MapPictures = @"interface\worldmap\wmap_", FortressHolder = "UIIT_STT_FORT_OFFICAL_OCCUPYGUILD";

    // The layout's own numbers.
    const int GuidePanel = 11, SideTab = 13, FoldButton = 15, SizeButton = 7, WorldButton = 6, AutoButton = 20, FloorSpinner = 4,
        FloorUp = 22, FloorDown = 24, FloorLabel = 27, BottomFrame = 26, MonsterLabel = 30, MonsterCheck = 31;

    readonly List<Ui2dtControl> controls;
    readonly UiRect?[] edges = new UiRect?[4];
    WorldMapData data;
    PcWindow? built;
    PcText? title, floorText;
    Button? floorUp, floorDown;
    PcCheck? monsterCheck;
    SpritePicture? autoPicture;
    Sprite? autoOn, autoOff;
    WorldMapInfo? map;
    DungeonMapInfo? dungeon;
    bool shown;

    ZyrWorldMapWindow(WindowContext context, WorldMapData? data, List<Ui2dtControl> controls) : base(context)
    {
        (this.data, this.controls) = (data ?? WorldMapData.Empty, controls);
        Points = new(this.data.Files.OptionalTeleports);
    }

    public WorldMapState State { get; } = new();

    /// <summary>−1 before the first one.</summary>
    public int MapId { get; private set; } = -1;
    public WorldMapMode Mode { get; private set; }
    public bool Small { get; private set; }
    public string AutoButtonTooltip { get; private set; } = "";
    public UiRect? Root => built?.Root;
    public float Scale => Context.Scale;

    /// <summary>In desktop pixels.</summary>
    public int WindowWidth => Small ? SmallWidth : BigWidth;

    /// <summary>Null before the window was first opened.</summary>
    public ZyrWorldMapFortress? Fortress { get; private set; }
    public WorldMapFortress? FortressData { get; init; }

    /// <summary>A monster's level by its code name; −1 for none.</summary>
    public Func<string, int>? MonsterLevel { get; set; }
    public Func<string, string?>? MonsterName { get; set; }

    int ViewWidth => Small ? WorldMapData.SmallViewWidth : WorldMapData.BigViewWidth;
    int ViewHeight => Small ? WorldMapData.SmallViewHeight : WorldMapData.BigViewHeight;

    /// <summary>Null without the layout file.</summary>
    public static ZyrWorldMapWindow? Build(WindowContext context, WorldMapData? data, WorldMapFortress? fortress = null) =>
        CommunityUi.LoadNif(ControlFile) is { } controls ? new(context, data, controls) { FortressData = fortress } : null;

    /// <summary>Takes tables that were still being read when the window was made.</summary>
    public void Use(WorldMapData read)
    {
        data = read;
        Points = new(read.Files.OptionalTeleports);
        if (built == null)
            return;
        MakeGuideTabs();
        MapId = -1;
        Rebuild();
        if (AutoMode)
            Centre();
    }

    /// <summary>Once a frame while it is open.</summary>
    public void Tick()
    {
        if (!IsOpen)
            return;
        FollowPlayer();
        LayoutTiles(force: false);
        Blink();
        TakeZones();
        Fortress!.Tick(Clock.UnscaledDelta);
        RenderMarks();
        RenderGo();
        ExplainPointed();
        tip?.Tick();
    }

    public override void Dispose()
    {
        base.Dispose();
        tip?.Dispose();
        ClearMonsters();
        tiles?.Dispose();
        built = null;
    }

    protected override PcWindow Build()
    {
        var window = PcLayoutBuilder.BuildNif(Context.Root, controls, Context.Text, Scale);
        CommunityUi.DecorateFrame(window, "", Scale);
        return window;
    }

    protected override void Built(PcWindow window)
    {
        built = window;
        title = window.Text("Title");
        title!.RichText = false;
        BuildView(window.Root);
        foreach (var id in new[] { SideTab, FoldButton, SizeButton, WorldButton, AutoButton, FloorSpinner })
            if (Control(id) is { } control)
                control.Owner.Index = int.MaxValue;
        for (var i = 0; i < edges.Length; i++)
            edges[i] = PcLayoutBuilder.AddPicture(window.Root, $"Edge{i + 1}", $"{MapPictures}window_edge_{i + 1}.ddj", 0, 0, EdgeSide, EdgeSide, Scale)?.Rect;
        // The close button lies in the corner of the strip, over it, and right beside the one that changes the size.
        window.Find("Close")!.Owner.Index = int.MaxValue;
        PcLayoutBuilder.CloseTouch(window.Find("Close"), Scale, left: 2);
        BindControls(window);
        tip = new(Context.Root, window.Root, Scale);
        if (autoPicture != null)
            Explain(autoPicture.Rect, () => AutoButtonTooltip);
        BuildGuide();
        ApplySize();
        BeginGuide();
        RefreshControls();
    }

    protected override void Opened()
    {
        if (shown)
            return;
        shown = true;
        BeginGuide();
        PcWindowPlace.MeasureWith(Root!, Control(SideTab));
        PcWindowPlace.Centre(Root);
        Rebuild();
        Fortress!.OnShow(State.FortressOwnerSide);
        Fortress.Build(MapId, map);
        if (AutoMode)
            Centre();
        RefreshTitle();
    }

    protected override void Closed()
    {
        shown = false;
        EndPointPick(chosen: false);
        tip?.Hide();
        CloseOverlays();
    }

    void BindControls(PcWindow window)
    {
        Click(SizeButton, ToggleSize);
        Click(WorldButton, ShowWorld);
        Click(AutoButton, ToggleAuto);
        Click(FoldButton, () => ShowGuide(!GuideOpen));
        floorUp = FloorArrow(FloorUp, 1, "up");
        floorDown = FloorArrow(FloorDown, -1, "down");
        floorText = Control(FloorLabel)?.Owner.GetBelow<PcText>(inactiveToo: true);
        if (floorText != null)
            (floorText.Alignment, floorText.RichText) = (Alignment.MiddleCenter, false);
        if (Control(MonsterLabel)?.Owner.GetBelow<PcText>(inactiveToo: true) is { } caption)
            (caption.Alignment, caption.Wrap) = (Alignment.UpperRight, false);
        // It hangs out of the window, over the skills.
        Control(BottomFrame)?.Owner.Get<Graphic>()?.TakesTouches = true;
        monsterCheck = window.Check($"#{MonsterCheck}");
        monsterCheck?.Changed += OnMonsterCheck;
        autoPicture = Control(AutoButton)?.Owner.Get<SpritePicture>();
        Control(AutoButton)?.Owner.Get<Button>()?.Transition = Transition.Tint;
        (autoOn, autoOff) = (ZyrUiTextures.Sprite(MapPictures + "button_automatic.ddj"), ZyrUiTextures.Sprite(MapPictures + "button_passivity.ddj"));
    }

    Button? FloorArrow(int id, int step, string way)
    {
        Click(id, () => StepFloor(step));
        var button = Control(id)?.Owner.Get<Button>();
        if (button != null && ZyrUiTextures.Sprite($"{MapPictures}{way}_button_disable.ddj") is { } off)
            (button.Transition, button.StateSprites) = (Transition.SpriteSwap, button.StateSprites with { Disabled = off });
        return button;
    }

    /// <summary>A control of the layout; each may be missing.</summary>
    UiRect? Control(int id) => built?.ById.GetValueOrDefault(id) is { Owner.Gone: false } control ? control : null;

    void Click(int id, Action action) => Control(id)?.Owner.Get<Button>()?.Clicked += action;

    void ShowControl(int id, bool isShown) => Control(id)?.Owner.ActiveSelf = isShown;

    void ToggleSize()
    {
        Small = !Small;
        ApplySize();
        PcWindowPlace.KeepInside(Root!);
        LayoutTiles(force: true);
        RefreshMonsters();
        RefreshTitle();
        RefreshControls();
        Centre();
        RenderMarks();
    }

    void ApplySize()
    {
        int width = WindowWidth, shift = Small ? BigWidth - SmallWidth : 0;
        Root!.SizeDelta = PcLayoutBuilder.Snap(new Vector2(width, Small ? SmallHeight : BigHeight) * Scale);
        PcLayoutBuilder.MoveFrameTitle(title, width, Scale);
        Move(built!.Find("Drag"), StripX, 0, width - StripInset, StripHeight);
        Move(built.Find("Close"), 624 - shift, 10, 16, 16);
        Move(view, ViewX, ViewY, ViewWidth, ViewHeight);
        Move(Control(SizeButton), 606 - shift, 10, 16, 16);
        Move(Control(WorldButton), 567 - shift, 39, ButtonSide, ButtonSide);
        Move(Control(AutoButton), Small ? 224 : 605, 39, ButtonSide, ButtonSide);
        Move(Control(FloorSpinner), 611 - shift, 89, 29, 47);
        int right = ViewX + ViewWidth - EdgeSide, bottom = ViewY + ViewHeight - EdgeSide;
        Move(edges[0], ViewX, ViewY, EdgeSide, EdgeSide);
        Move(edges[1], right, ViewY, EdgeSide, EdgeSide);
        Move(edges[2], right, bottom, EdgeSide, EdgeSide);
        Move(edges[3], ViewX, bottom, EdgeSide, EdgeSide);
        foreach (var id in new[] { BottomFrame, MonsterLabel, MonsterCheck })
            ShowControl(id, !Small);
        sheet.SetView(ViewWidth, ViewHeight);
        PlaceGuideTab();
    }

    void Move(UiRect? rect, float x, float y, float width, float height) => PcLayoutBuilder.Move(rect, x, y, width, height, Scale);

    void ShowWorld()
    {
        Browse();
        ShowMap(WorldMapData.WorldMapId);
        Centre();
        ShowControl(FloorSpinner, false);
        RefreshControls();
    }

    void RefreshControls()
    {
        var hasFloors = dungeon?.TotalLayers > 1;
        if (Mode == WorldMapMode.Dungeon && !AutoMode)
            ShowControl(WorldButton, !Small);
        if (Mode == WorldMapMode.Local && !AutoMode)
            ShowControl(WorldButton, true);
        if (WorldMapData.IsFortressMap(MapId))
            ShowControl(WorldButton, false);
        ShowControl(FloorSpinner, Mode == WorldMapMode.Dungeon && hasFloors && (AutoMode || !Small));
        if (autoPicture != null && (AutoMode ? autoOn : autoOff) is { } sprite)
            (autoPicture.Sprite, autoPicture.Color) = (sprite, Vector4.One);
        AutoButtonTooltip = AutoMode ? Context.Say("UIIT_STT_WORLDMAP_AUTO_MOVE", "Auto move") : Context.Say("UIIT_STT_WORLDMAP_MANUAL_MOVE", "Manual move");
    }

    void RefreshTitle()
    {
        if (title == null)
            return;
        if (Mode == WorldMapMode.Local && map != null)
        {
            var regional = $"{Context.Say("UIIT_PAG_LOCALMAP", "Regional map")} - {Context.Say(map.StringCode, map.StringCode)}";
            var isFortress = WorldMapData.IsFortressMap(MapId);
            title.Text = !isFortress ? regional : (Small ? "" : regional + "    ") +
                $"{Context.Say(FortressHolder, "Occupying guild")} - {(string.IsNullOrEmpty(State.FortressGuild) ? Context.Say("UIIT_STT_NONE", "None") : State.FortressGuild)}";
            ShowControl(WorldButton, !isFortress);
        }
        else if (Mode == WorldMapMode.Dungeon && dungeon != null)
        {
            var name = Context.Say(dungeon.Code.ToString(CultureInfo.InvariantCulture), dungeon.Name);
            title.Text = Context.Say(name, name) +
                (State.HasMe ? WorldMapData.DungeonTitleSuffix(dungeon, State.MyRegion, AutoMode, State.FloorText, State.ZoneText) : "");
        }
        else
        {
            title.Text = Context.Say(map?.StringCode ?? "UIIT_PAG_WORLDMAP", "Entire map");
            ShowControl(WorldButton, false);
        }
    }

    void RefreshFloor()
    {
        ShowControl(FloorSpinner, dungeon?.TotalLayers > 1);
        if (dungeon == null)
            return;
        var floor = dungeon.Layer == 0 ? 0 : Math.Min(dungeon.Layer - 1, dungeon.TotalLayers - 1);
        floorText?.Text = WorldMapData.FloorText(dungeon);
        floorUp?.Interactable = floor < dungeon.TotalLayers - 1;
        floorDown?.Interactable = floor > 0;
    }

    void StepFloor(int step)
    {
        if (dungeon == null)
            return;
        Browse();
        var floor = Math.Clamp(dungeon.Layer - 1 + step, 0, Math.Max(dungeon.TotalLayers, (byte)1) - 1) + 1;
        if (data.DungeonFloor(dungeon, floor) is { } next && next.Id != MapId)
            ShowMap(next.Id);
        else
            RefreshControls();
    }
}
