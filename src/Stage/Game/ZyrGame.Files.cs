using ZyrMobile.Client;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Game.Updater;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// From the game folder to the intro.
public sealed partial class ZyrGame
{
    GameDataLoad? earlyLoad;
    uint earlyVersion;
    SceneObject? repair;

    /// <summary>The panel for missing files shows: they are looked for when the player comes back.</summary>
    bool waitsForFiles;

    /// <summary>All archives are there. After an install that was cut short it is no game yet, however much of it there is.</summary>
    static bool HasGame => ClientFiles.HasRequiredFiles && !(ZyrPlatform.IsPlayerGame && GameInstaller.IsPending(ClientFiles.Root));

    /// <summary>Starts from the game files as they are now. Every screen that changes them or waits for them ends here.</summary>
    void OpenGameFiles()
    {
        if (ZyrPlatform.IsPlayerGame && serverConfig == null)
        {
            ShowServerCheck();
            return;
        }
        var early = earlyLoad;
        earlyLoad = null;
        try
        {
            // While the configuration was on its way, another program may have updated the files.
            if (early == null || earlyVersion != VersionOf(early.Files))
                ClientFiles.Reload();
            files = ClientFiles.Files;
            if (!HasGame)
            {
                if (ZyrPlatform.IsPlayerGame)
                    ShowInstall();
                else
                    ShowMissingFiles();
                return;
            }
            info = LoadInfo(files);
        }
        catch (Exception failure)
        {
            ShowMissingFiles(failure.Message);
            return;
        }
        ResetLobby();
        // What the lobby has shown may be older than the files.
        FreeAssets();
        LoadData(early?.Files == files ? early : new(files));
        ConnectGateway();
        ShowIntro();
    }

    /// <summary>Loads the game data beside the configuration check, if the files are there already.</summary>
    void LoadEarly()
    {
        if (earlyLoad != null || load != null)
            return;
        try
        {
            ClientFiles.Reload();
            if (!HasGame)
                return;
            earlyVersion = VersionOf(ClientFiles.Files);
            earlyLoad = new(ClientFiles.Files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] start: the game data did not start early: {failure.Message}");
        }
    }

    async void LoadData(GameDataLoad next)
    {
        load = next;
        PrepareLayouts(next.Files);
        try
        {
            await next.Task;
        }
        catch (Exception)
        {
            return; // The end of the intro tells the player.
        }
        if (load != next)
            return;
        ItemDataCache.Use(next.Task.Result);
        ZyrGameTables.Start(next.Task.Result);
        next.Report();
    }

    /// <summary>Reads the windows' layouts on a worker, and the lobby's pictures: it wants them when the intro ends.</summary>
    void PrepareLayouts(GameFileSystem files)
    {
        InterfaceRegistry.Damaged -= TellDamaged;
        InterfaceRegistry.Damaged += TellDamaged;
        _ = Task.Run(() =>
        {
            try
            {
                var pictures = LobbyPictures.Names(InterfaceRegistry.Shared(files, ClientFiles.ReadMedia));
                MainThread.Run(() =>
                {
                    if (intro.Lives() && introTitle == null)
                        PicturesAhead.Begin(pictures);
                });
            }
            catch (Exception)
            {
                // Whoever needs them meets the same failure and tells the player.
            }
        });
    }

    static void TellDamaged(string what) => Log.Warning($"[ZyrMobile] layout {what}");

    ClientInfo LoadInfo(GameFileSystem from)
    {
        if (serverConfig?.Info is not { } told)
            return ClientInfo.Load(from);
        return new()
        {
            Locale = told.Locale,
            GatewayPort = told.GatewayPort,
            PingPort = told.PingPort,
            Version = VersionOf(from),
            Divisions = [.. told.Divisions],
        };
    }

    static uint VersionOf(GameFileSystem from) =>
        ClientInfo.ParseVersion(from.Read("Media", ClientInfo.VersionFile) ?? throw new FileNotFoundException($@"Media\{ClientInfo.VersionFile}"));

    void ShowMissingFiles(string? error = null)
    {
        ClearScreen();
        DropIntro();
        screen = MissingFilesPanel.Show(canvas, error, OpenGameFiles, ZyrPlatform.IsPlayerGame ? Download : null);
        waitsForFiles = true;

        // An install passes over files that are there, also over damaged ones.
        void Download()
        {
            if (HasGame && ClientFiles.Writable)
                ShowRepair();
            else
                ShowInstall();
        }
    }

    /// <param name="mustPass">The version that the new files must exceed; 0 for any.</param>
    void ShowInstall(uint mustPass = 0, string? root = null)
    {
        ClearAll();
        screen = ZyrInstallScreen.Show(canvas, root ?? ClientFiles.InstallRoot, UpdateServer.Mirrors(), Installed, mustPass).Owner;

        // Where the publisher offers no whole game, another install would end the same, and so on without end.
        void Installed()
        {
            ClientFiles.Reload();
            if (ClientFiles.HasRequiredFiles)
                OpenGameFiles();
            else
                ShowMissingFiles("The download server does not offer the whole game yet. Please try again later.");
        }
    }

    /// <summary>Offers the repair over what shows now. Only the program's own files are repaired.</summary>
    /// <param name="cancelled">Where the player goes on who does not want it; without it, what lies below shows again.</param>
    void ShowRepair(Action? cancelled = null)
    {
        if (!ClientFiles.Writable)
            return;
        repair = ZyrRepairScreen.Show(canvas, ClientFiles.InstallRoot, UpdateServer.Mirrors(), Repaired, cancelled, Begin).Owner;

        // Its list of all files takes 200 MB in a large game.
        void Repaired()
        {
            repair = null;
            OpenGameFiles();
        }

        // Nothing may read the files while they change.
        void Begin()
        {
            ClearAll();
            login?.Dispose();
            (login, gateway) = (null, null);
        }
    }

    /// <summary>Tells why the game data did not load, and offers to replace a damaged file.</summary>
    void DataFailed()
    {
        var failure = load?.Task.Exception?.GetBaseException();
        Log.Error("[ZyrMobile] game data", failure);
        DropIntro();
        if (failure is not UnreadableFileException unreadable)
        {
            ShowMissingFiles($"The game data could not be read: {failure?.Message ?? "unknown error"}");
            return;
        }
        // The file stays until its replacement is there: it may only have been held by another program.
        if (ClientFiles.Writable)
            ShowRepair(cancelled: Tell);
        else
            Tell();

        void Tell() => ShowMissingFiles($"This game file cannot be read: {unreadable.Path}. Reinstall the game and check again.");
    }
}
