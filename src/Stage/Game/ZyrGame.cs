using ZyrMobile.Client;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// Leads the player from the game files to the title, into the world and back. It owns what all screens share: the
/// canvas, the camera, the open game files, their data and the login.
/// </summary>
public sealed partial class ZyrGame : Component
{
    /// <summary>A frame counts for at most so many seconds, so that waking up after a pause does not run out every wait.</summary>
    public const float MaxClockStep = 0.25f;

    /// <summary>Deadline of each step of a login and of the lobby.</summary>
    public static readonly TimeSpan AppStepTimeout = TimeSpan.FromSeconds(ZyrConnection.AnswerSeconds);

    Camera camera = null!;
    UiRect canvas = null!;

    /// <summary>What covers the screen now: a lobby screen, a screen of the updater or the panel for missing files.</summary>
    SceneObject? screen;
    ClientInfo info = new();
    GameFileSystem files = null!;
    GameDataLoad? load;
    ZyrTitleKeeper keeper = null!;
    double clock;
    bool paused;

    public ZyrWorld? World { get; private set; }

    internal ZyrLogin? Login => login;

    /// <summary>The internet can't be reached now.</summary>
    public static bool NoNetwork => Device.Reachability == Reachability.None;

    protected override void Made()
    {
        ZyrBootClock.Step("the game starts");
        ZyrHardwareCursor.ShowDefault();
        TextLanguage.Current = ZyrOptions.Current.Language;
        _ = ZyrAudio.Instance;
        Sounds.Open();
        ZyrOptions.Apply();
        ZyrDeviceIds.Init(Device.DataFolder);
        camera = Cameras.Main ?? new SceneObject("Main Camera").Add<Camera>();
        ZyrGlow.Attach(camera);
        ZyrWaterReflection.Attach(camera);
        Darken();
        canvas = (UiRect)ZyrUi.CreateCanvas("UI").Transform;
        keeper = new(() => Title, () => ConnectGateway(), () => clock);
        ZyrBootClock.Step("settings, camera and canvas");
        OpenGameFiles();
    }

    protected override void Update()
    {
        ZyrBootClock.Frame();
        var step = Math.Min(Clock.UnscaledDelta, MaxClockStep);
        clock += step;
        // While the player thinks about a repair, no update may change the same files below the question.
        if (Title != null && !repair.Lives() && RouteRefusal())
            return;
        // Nor may a notice open there and take the keys.
        if (reloginRun == null && !paused)
            keeper.Tick(step, new(login, gateway, gatewayAt), repair.Lives() ? null : lobby?.MessageBox as ZyrMessageBox);
        dataLoadScreen?.Progress(load?.Progress ?? 1);
        HoldIntro();
    }

    protected override void FocusChanged(bool focused)
    {
        // Whoever travels with his computer sets another time zone meanwhile; else the clock would keep the first one.
        if (focused)
            TimeZoneInfo.ClearCachedData();
        // The player may have copied the files meanwhile.
        if (focused && waitsForFiles && !repair.Lives())
            OpenGameFiles();
    }

    protected override void PauseChanged(bool now)
    {
        paused = now;
        if (!paused)
            keeper.Resumed();
    }

    protected override void Quitting()
    {
        // What the world's features still have to save or send.
        World?.End();
        Preferences.Current.Save();
    }

    protected override void Destroyed() => login?.Dispose();

    void Darken() => (camera.Clear, camera.ClearColor) = (CameraClear.Color, new(0, 0, 0, 1));

    void ClearScreen()
    {
        waitsForFiles = false;
        screen?.Destroy();
        screen = null;
        lobby?.MessageBox?.CloseQuestion();
    }

    /// <summary>Leaves the lobby and whatever shows, for a screen that stands alone.</summary>
    void ClearAll()
    {
        ClearScreen();
        DropIntro();
        ResetLobby();
        ZyrAudio.Existing?.StopChannel(MusicChannels.IntroChannel);
    }

    /// <summary>Frees what the last screens showed, once they are gone.</summary>
    /// <param name="what">What the log calls it.</param>
    internal static async void FreeAssets(string what = "sweep")
    {
        await MainThread.NextFrame();
        try
        {
            Log.Info($"[ZyrMobile] freed: {ZyrAssetSweep.Run()}");
            // It may hold up the picture, which nobody minds where screens change.
            FreedMemory.Return();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {what}: {failure.Message}");
        }
    }
}
