using System.Diagnostics;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The whole game without a display, on the tables and servers of the practice world.</summary>
sealed class GameStage : IDisposable
{
    /// <summary>Flights and fades pass so much faster than life. Servers keep their time.</summary>
    const int Haste = 4;

    /// <summary>Drawing takes most of a frame without a graphics card, and nobody looks.</summary>
    const int DrawEvery = 30;

    readonly string folder = Directory.CreateTempSubdirectory("kestrava-game-").FullName;

    /// <param name="prepare">Changes the game folder before the start.</param>
    /// <param name="local">A development run; a player's asks the publisher first.</param>
    public GameStage(string switches = "", Action<string>? prepare = null, bool local = true)
    {
        Servers = new(switches);
        var files = new PracticeFolder(folder);
        ObjectTables.Write(files);
        SkillTables.Write(files);
        TextTables.Write(files);
        WorldTables.Write(files);
        ClientInfoFiles.Write(files);
        LayoutFiles.Write(files);
        ClientInfoFiles.WritePort(folder, Servers.Gateway.Port);
        Directory.CreateDirectory(Path.Combine(folder, "Map"));
        prepare?.Invoke(folder);

        Host = new(new("game", 320, 180, Headless: true, Local: local, DataFolder: folder)) { DrawEvery = DrawEvery };
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        Game = new SceneObject("Game").Add<ZyrGame>();
    }

    public PracticeServers Servers { get; }
    public EngineHost Host { get; }
    public ZyrGame Game { get; }

    /// <summary>The screen that the player has.</summary>
    public T? Screen<T>() where T : Component => Scene.Current.First<T>();

    /// <summary>Runs frames until something shows or holds. A frame counts for at most a tenth of a second: a slow machine gets more time.</summary>
    public T Until<T>(Func<T?> holds, double seconds = 30)
    {
        var before = Stopwatch.GetTimestamp();
        while (true)
        {
            if (holds() is { } found and not false)
                return found;
            Assert.True(seconds > 0, "It did not come to pass");
            var now = Stopwatch.GetTimestamp();
            var passed = Stopwatch.GetElapsedTime(before, now).TotalSeconds;
            Host.Frame(Haste * (float)passed);
            seconds -= Math.Min(passed, 0.1);
            before = now;
            Thread.Sleep(1);
        }
    }

    public T Wait<T>(Task<T> step)
    {
        Until(() => step.IsCompleted);
        return step.Result;
    }

    public TitleScreen Title() => Until(Screen<TitleScreen>);

    /// <summary>The characters' screen, as after a login that the game remembers. Its session is lost already.</summary>
    public CharacterSelectScreen LostCharacters()
    {
        var title = Title();
        Until(() => title.GatewayTask!() is { IsCompletedSuccessfully: true });
        title.Remember!(Names.Account.User, Names.Account.Password, new Shard { Id = 1 });
        title.LoggedIn!();
        var select = Until(Screen<CharacterSelectScreen>);
        select.Disconnected!("The line dropped");
        return select;
    }

    /// <summary>From the title to the characters, with a session that lasts.</summary>
    public CharacterSelectScreen Characters()
    {
        var lost = LostCharacters();
        return Until(() => Screen<CharacterSelectScreen>() is { } next && next != lost ? next : null);
    }

    public void Dispose()
    {
        // Features that last as long as their world are not for the next test.
        Game.World?.Leave(null);
        ZyrLoadingScreen.CloseCurrent();
        Host.End();
        Host.Dispose();
        Servers.Dispose();
        ClientFiles.Reload();
        // A worker may still write its last line.
        for (var tries = 0; Directory.Exists(folder); tries++)
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException) when (tries < 40)
            {
                Thread.Sleep(50);
            }
    }
}
