using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Rendering;

/// <summary>A small picture of the practice world's models, for one test.</summary>
sealed class ModelStage : IDisposable
{
    static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "practice", "files");

    readonly EngineHost host = new(new("models", 64, 64, Headless: true, DataFolder: Path.Combine(AppContext.BaseDirectory, "practice", "player")));

    public ModelStage()
    {
        PracticeFolder.Make(Folder);
        ClientFiles.Root = Folder;
        ZyrTextureCache.Init();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        Log.Written += Note;
        Camera = new SceneObject("camera") { Transform = { LocalPosition = new(0, 10, -30) } }.Add<Camera>();
        Surroundings.Fog = FogKind.Off;
    }

    public Camera Camera { get; }
    public List<string> Warnings { get; } = [];

    public void Frames(int count = 1, float seconds = 0.05f)
    {
        for (var i = 0; i < count; i++)
            host.Frame(seconds);
    }

    /// <summary>Colours of the next frame from the bottom left, alpha left out.</summary>
    public Vector3[] Look()
    {
        Camera.Target ??= new("look", 64, 64);
        Frames();
        var bytes = Camera.Target.Read();
        return [.. Enumerable.Range(0, bytes.Length / 4).Select(i => new Vector3(bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2]))];
    }

    /// <summary>Writes a file that the practice world doesn't have; gives its path.</summary>
    public static string Write(string path, byte[] bytes)
    {
        new PracticeFolder(Folder).Write("Data", path, bytes);
        ClientFiles.Files.Refresh();
        return path;
    }

    public void Dispose()
    {
        Log.Written -= Note;
        host.Dispose();
        ClientFiles.Reload();
    }

    void Note(LogLevel level, string text, Exception? cause)
    {
        // Flows of an earlier test may be found failed only now.
        if (level != LogLevel.Info && text != MainThread.FlowFailed)
            Warnings.Add(text);
    }
}
