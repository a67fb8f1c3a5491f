using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The large map of the world, and who is marked on it and on the small one.</summary>
public sealed partial class ZyrWorldMapFeature : WorldFeature
{
    const int MaxQuestNpcs = 32;
    const string NoWindow = @"The world map cannot be shown: res_ui\worldmapguide.2dt is missing";

    const string EventZones = RefObjectTable.TextDataDir + "eventzonedata.txt", ObjectNames = @"navmesh\objectstring.ifo";

    readonly WorldMapFortress fortress = new();
    readonly List<uint> questNpcs = new(8);
    readonly List<Overlay> overlays = new(4);
    bool windowFailed;

    /// <summary>Whom a quest of the player concerns; null for one that he doesn't have.</summary>
    public Func<uint, IReadOnlyList<uint>?>? QuestNpcsOf { get; set; }

    /// <summary>Asked before the map itself answers a tap on a place of the field; true when it was for him.</summary>
    public Func<int, float, float, bool>? FieldTapped { get; set; }

    /// <summary>Null until the tables are read.</summary>
    public WorldMapData? MapData { get; private set; }
    public ZyrWorldMapWindow? Window { get; private set; }
    public bool IsOpen => Window is { IsOpen: true };

    /// <summary>The quest whose people are marked; 0 for none.</summary>
    public uint SelectedQuest { get; private set; }
    public IReadOnlyList<uint>? SelectedQuestNpcs => SelectedQuest == 0 ? null : QuestNpcsOf == null ? questNpcs : QuestNpcsOf(SelectedQuest);

    public void Toggle()
    {
        if (IsOpen)
            Close();
        else if (!Open())
            World.Notice(NoWindow);
    }

    /// <summary>False when there can't be a window.</summary>
    public bool Open()
    {
        if (EnsureWindow() is not { } map)
            return false;
        FillState(map.State);
        map.Open();
        return map.IsOpen;
    }

    public void Close() => Window?.Close();

    public bool EscClose() => Window?.CloseIfOpen() ?? false;

    /// <summary>The player tapped the ground: the map follows him again.</summary>
    public void GroundClicked() => Window?.GroundClicked();

    /// <summary>Lets the player choose a point to return to.</summary>
    /// <param name="picked">Gets its id.</param>
    /// <param name="closed">He closed the map without a choice.</param>
    public bool BeginPointPick(Action<uint> picked, Action? closed)
    {
        if (!Open())
            return false;
        Window!.BeginPointPick(picked, closed);
        return true;
    }

    /// <summary>Shows where a quest leads.</summary>
    public void ShowQuest(QuestProgress quest, string? code)
    {
        SelectedQuest = quest.RefQuestId;
        questNpcs.Clear();
        questNpcs.AddRange(quest.Npcs.Take(MaxQuestNpcs));
        if (MapData?.QuestHasMapInfo(quest.Status, questNpcs.Count, code) != true)
            World.Notice(World.Text("UIIT_MSG_MAP_ERR", "Does not have any information about that quest."));
        else if (Open())
            Window!.ShowQuest(quest.Status, questNpcs, MapData.QuestRows(code));
    }

    /// <summary>Opens the small map at a place of the field; false when it has no such place.</summary>
    /// <param name="beside">A window that it shall stand beside.</param>
    public bool ShowFieldPlace(int region, float x, float z, UiRect? beside)
    {
        if (!Open())
            return false;
        var found = Window!.ShowFieldPlace(region, x, z);
        if (beside is { Owner.IsActive: true })
            PcWindowPlace.Beside(beside, Window.Root, Window.Scale);
        return found;
    }

    /// <summary>Draws something on the map, whenever that is open, until the answer is disposed.</summary>
    public IDisposable? AddOverlay(ZyrWorldMapWindow.IOverlay? drawn)
    {
        if (drawn == null)
            return null;
        var overlay = new Overlay(this, drawn) { OnWindow = Window?.AddOverlay(drawn) };
        overlays.Add(overlay);
        return overlay;
    }

    /// <summary>What is known of the structures in all fortresses.</summary>
    public WorldMapFortress Structures => fortress;

    /// <summary>The object that stands on a place of a fortress; 0 for nothing known.</summary>
    public uint StructureOn(uint zone) => fortress.StateOf(zone).RefObjId;

    /// <summary>Whether somebody's barricade stands on its place.</summary>
    public bool IsStandingBarricade(uint zone) => fortress.StateOf(zone).Hp != 0;

    public override void Tick(float deltaTime)
    {
        if (!IsOpen)
            return;
        try
        {
            FillState(Window!.State);
            Window.Tick();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] the world map", failure);
        }
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Map, EscClose));
        Observe(WorldMapFortress.FortressOpcode, packet => FortressChanged(fortress.ReadFortress(packet, id => World.Data?.GetObject(id)?.MaxHp ?? 0)));
        Observe(WorldMapFortress.ManageOpcode, packet => FortressChanged(fortress.ReadFortressManage(packet)));
        Observe(HuntingPoints.AddedOpcode, OnHuntingAdded);
        Observe(HuntingPoints.MovedOpcode, packet => hunting.ReadMoved(packet, uid => World.Find(uid)?.RidingOn != null));
        Observe(HuntingPoints.RemovedOpcode, packet => hunting.ReadRemoved(packet));
        Listen(() => World.GroundTapped += GroundClicked, () => World.GroundTapped -= GroundClicked);
        AttachKeys();
        Listen(() => ZyrBagItemsFeature.StandingBarricade = IsStandingBarricade, static () => ZyrBagItemsFeature.StandingBarricade = null);
        if (World.Minimap is { } small)
            Listen(() => (small.MapButtonTapped, small.FillMarks) = (Toggle, FillMarks), () => (small.MapButtonTapped, small.FillMarks) = (null, null));
        _ = Load();
    }

    protected override void Detached()
    {
        Window?.Dispose();
        (Window, windowFailed) = (null, false);
        overlays.ForEach(static overlay => overlay.OnWindow = null);
        hunting.Clear();
        World.Maps = null;
    }

    void FortressChanged(bool changed)
    {
        if (changed)
            Window?.OnFortressChanged();
    }

    async Task Load()
    {
        try
        {
            (MapData, var zones) = await ZyrLoads.Run("world map", static () => (WorldMapData.Load(ClientFiles.Files), ReadFortresses()));
            World.Maps = MapData;
            fortress.AdoptZones(zones);
            Window?.Use(MapData);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] world map data: {failure.Message}");
        }
    }

    static WorldMapFortress? ReadFortresses()
    {
        try
        {
            var objects = ClientFiles.Files.Read("Data", ObjectNames) is { } bytes ? System.Text.Encoding.ASCII.GetString(bytes) : null;
            return WorldMapFortress.Load(RefObjectTable.TextLines(ClientFiles.Files.Read("Media", EventZones)), MapObjectPlace.Read(objects));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] world map fortress data: {failure.Message}");
            return null;
        }
    }

    ZyrWorldMapWindow? EnsureWindow()
    {
        if (Window != null || windowFailed || World.Windows(key => World.Text(key)) is not { } context)
            return Window;
        Window = ZyrWorldMapWindow.Build(context, MapData, fortress);
        windowFailed = Window == null;
        if (Window == null)
            return null;
        Window.MonsterLevel = code => World.Data?.CharacterByCodeName(code)?.Level ?? -1;
        Window.MonsterName = code => World.Data?.CharacterByCodeName(code) is { } monster ? World.Data.DisplayName(monster) : null;
        Window.GoRequested = (region, x, z) => World.AutoPathTo(region, x, z);
        Window.AboutFortress = link => MapData == null ? null : ZyrFortressFeature.Current?.About(link, MapData);
        Window.Route = () => World.AutoPathRoute;
        Window.Goal = () => World.AutoPathGoal;
        Window.FieldTapped = (region, x, z) => FieldTapped?.Invoke(region, x, z) == true;
        foreach (var overlay in overlays)
            overlay.OnWindow = Window.AddOverlay(overlay.Drawn);
        return Window;
    }

    /// <summary>Another feature's drawing, which outlives the window.</summary>
    sealed class Overlay(ZyrWorldMapFeature feature, ZyrWorldMapWindow.IOverlay drawn) : IDisposable
    {
        public ZyrWorldMapWindow.IOverlay Drawn => drawn;
        public IDisposable? OnWindow { get; set; }

        public void Dispose()
        {
            OnWindow?.Dispose();
            OnWindow = null;
            feature.overlays.Remove(this);
        }
    }
}
