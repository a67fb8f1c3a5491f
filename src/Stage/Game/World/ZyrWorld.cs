using System.Collections;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// The world that the player is in, until it calls its leave callback. Features reach it by <see cref="WorldServices"/>.
/// It enters in steps behind the loading screen; from then on each frame takes up packets first.
/// </summary>
public sealed partial class ZyrWorld : Component
{
    /// <summary>Scale of the interface and all windows in the world.</summary>
    public const float HudScale = ZyrHud.Scale;

    /// <summary>The world's own from <see cref="Begin"/> on.</summary>
    WorldServices services = new();
    readonly PacketRouter router = new();
    readonly ZyrPacketLog packetLog = new();

    // Given by the controller. Without a connection one plays offline.
    ZyrConnection? agent;
    GameData data = null!;
    WorldModels models = null!;
    UiRect canvas = null!;
    Action<string?>? onLeave;

    // Made on entering.
    ZyrCameraRig? rig;
    Camera camera = null!;
    Light sun = null!;
    ZyrHud? hud;
    FeatureHost features = null!;

    IEnumerator? entry;
    bool hasLeft;

    /// <summary>What features get, for tools that look in from outside.</summary>
    public WorldServices Services => services;

    /// <summary>The line to the game server, for the same; null offline.</summary>
    public ZyrConnection? Line => agent;

    // All three are set before Begin.
    public ServerClientConfig? ServerConfig { get; set; }
    public ClientSettings? ClientSettings { get; set; }

    /// <summary>All steps of entering are done.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Sky and clock, once they are there.</summary>
    public ZyrEnvironment? Environment => land?.Sky;

    public static Guild? MyGuild => ZyrGuildFeature.Current?.Guild;
    public static uint MyGuildId => MyGuild?.Id ?? 0;

    /// <summary>Points for the item mall, as the server tells them by chat.</summary>
    public int ItemPoints => chat?.ItemPoints ?? 0;

    /// <summary>Keeps what players write from making tags.</summary>
    public static string Escape(string? text) => text?.Replace('<', '‹').Replace('>', '›') ?? "";

    /// <summary>The first attached feature of that type, for tools that look in from outside.</summary>
    public T? Feature<T>() where T : class, IWorldFeature => features?.Find<T>();

    /// <param name="connection">Null plays offline. It is the world's from now on.</param>
    /// <param name="onLeave">Called once when the world ends, with the reason for the player; null when the player chose to leave.</param>
    public void Begin(ZyrConnection? connection, GameData data, MyCharacter me, UiRect canvas, Action<string?> onLeave)
    {
        (agent, this.data, this.canvas, this.onLeave) = (connection, data, canvas, onLeave);
        models = new(me, static () => Clock.Real);
        services = MakeServices(me);
        line = new(connection, router, services, models, packetLog);
        router.Failed += line.OnReadFailed;
        my = new(data, me, line);
        features = new(services, router);
        OrderEscape();
        entry = EntrySteps();
        Enter();
    }

    /// <param name="reason">For the player; null when leaving is the player's choice.</param>
    public void Leave(string? reason)
    {
        if (!End())
            return;
        Guarded(() => onLeave?.Invoke(reason));
        if (!Gone)
            Owner.Destroy();
    }

    /// <summary>Ends the stay without leading on to another screen, as when the program ends; false when it had ended.</summary>
    internal bool End()
    {
        if (hasLeft)
            return false;
        hasLeft = true;
        entry = null;
        EndWorld();
        Guarded(() => agent?.Dispose());
        return true;
    }

    public void Abort(string? reason) => Leave(reason);
    public void LeaveNow(string? reason) => Leave(reason);

    /// <summary>Tries other switches of the server while playing.</summary>
    public void DebugServerConfig(ServerClientConfig? config)
    {
        services.ServerConfig = ServerConfig = config;
        ApplySwitches();
        ShowMaxLevelIcon();
        services.MainPopup?.SetOldMainPopup(config?.EnableOldMainPopup == true);
        menuBar?.ShowServer(config);
        services.MainPopup?.Refresh();
    }

    /// <summary>What the server allows, for rules that know no world.</summary>
    void ApplySwitches()
    {
        ServerLevelLimits.Current = ServerLevelLimits.From(ServerConfig);
        ItemBoundTag.Apply(ServerConfig);
        FullJobSuit.Enabled = ServerConfig?.EnableFullJobSuit == true;
        EquipRecommendation.Enabled = ServerConfig?.EnableEquipRecommendation == true;
        (JobChat.TabOn, NoAcademy.On) = (JobChat.Enabled(ServerConfig), NoAcademy.Enabled(ServerConfig));
    }

    public void OnOptionsChanged()
    {
        if (Environment.Lives())
            Environment.ViewDistance = ZyrOptions.ViewDistance;
    }

    public void OnLowMemory()
    {
        if (!hasLeft && player.Lives() && !cover.IsUp)
            land.FreeMemory();
    }

    protected override void Update()
    {
        if (hasLeft)
            return;
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.World);
        if (IsReady)
            UpdateFrame();
        else
            Enter();
    }

    protected override void LateUpdate()
    {
        if (hasLeft)
            return;
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.WorldLate);
        if (IsReady)
            UpdateEscape();
    }

    protected override void Destroyed()
    {
        ZyrOptions.Changed -= OnOptionsChanged;
        EngineHost.Current.Window.LowMemory -= OnLowMemory;
        if (!hasLeft)
            agent?.Dispose();
        packetLog.Dispose();
    }

    // Also after steps that didn't all run. Whatever fails, the rest still ends.
    void EndWorld()
    {
        Guarded(ZyrNavigation.EventZones.Reset);
        Guarded(ZyrLoadingScreen.CloseCurrent);
        ZyrFrameProbe.LoadingScreen = false;
        ZyrFrameProbe.Step(null);
        ZyrFrameProbe.Crowd = null;
        Guarded(ZyrErrorLog.End);
        Guarded(ZyrCrashReports.WorldEnded);
        OpenWindows.CloseInOrder = null;
        Guarded(() =>
        {
            if (hud != null)
                OpenWindows.CloseAll(hud.Root);
        });
        Guarded(() => inviteBox?.Dispose());
        Guarded(() => messageBox?.Dispose());
        Guarded(() => autoPath?.Dispose());
        Guarded(() => cursor?.Dispose());
        Guarded(EndFeatures);
        ZyrEntity.ControlledDirectionSnapped = null;
        Guarded(() => services.Buffs?.Dispose());
        Guarded(LetGoOfCamera);
        Guarded(() => hud?.Root.Destroy());
        ZyrEntity.GroundProbe = null;
        (ZyrNameplates.Viewer, ZyrNameplates.SelectedUid) = (null, 0);
        Guarded(() => land?.Dispose());
    }

    void EndFeatures()
    {
        ZyrEntity.HitShown -= OnHitShown;
        if (people != null)
            ZyrEntity.ModelRebuildNeeded -= people.Redress;
        sides?.Dispose();
        features?.Detach();
        miniInfo?.Detach();
        ItemTooltip.Me = null;
        router.Clear();
        services.Clear();
    }

    static void Guarded(Action step)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] leaving the world", failure);
        }
    }
}
