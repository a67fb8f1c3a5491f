using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.IO;
using ZyrMobile.Practice.Art;

namespace ZyrMobile.Tests.Stage.Rendering;

/// <summary>A dark room with effects of the test's own before a camera, and the colours that come out.</summary>
sealed class EffectStage : IDisposable
{
    public const string White = "white.ddj";
    /// <summary>Covers what lies behind, in the element's colour.</summary>
    public static readonly EffResource Covers = new(1, 5, 6, 4, 2, 0, 4, 2, 0);

    const int Side = 32;

    readonly DirectoryInfo root = Directory.CreateTempSubdirectory("effects");
    readonly PracticeFolder folder;
    readonly EngineHost host;

    public EffectStage()
    {
        folder = new(root.FullName);
        host = new(new("effects", Side, Side, Headless: true, DataFolder: root.FullName));
        ClientFiles.Root = root.FullName;
        folder.Write("Particles", White, TextureFiles.Packed(new() { Width = 4, Height = 4, Rgba = [.. Enumerable.Repeat((byte)255, 64)] }));
        Log.Written += Note;
        (Surroundings.Ambient, Surroundings.Fog) = (Vector4.One, FogKind.Off);
        Camera = new SceneObject("camera").Add<Camera>();
        Look(new(0, 0, -10));
    }

    public Camera Camera { get; }
    public List<string> Warnings { get; } = [];

    /// <summary>Writes an effect with a root that lasts as long as its longest element.</summary>
    public string Write(string path, params EffNode[] nodes)
    {
        var effect = new EffFile { Nodes = { new() { LifeMs = nodes.Max(static node => node.LifeMs) } } };
        effect.Nodes.AddRange(nodes);
        folder.Write("Particles", path, EffectFiles.Efp(effect));
        ClientFiles.Reload();
        return path;
    }

    /// <summary>A square of one unit that lasts a second.</summary>
    public static EffNode Plate(uint color = 0xFFFF0000, string view = EffectRender.Billboard, string texture = White) => new()
    {
        Parent = 0, LifeMs = 1000, Births = new(0, 0, 1, 1), MovesWithParent = true,
        Render = new() { Kind = EffectRenderKind.Plate, Texture = texture, ViewMode = view, Resource = Covers },
        Size = new(0, [new(0, new Vec3(2, 2, 2))]), Color = new(0, [new(0, color)]),
    };

    /// <summary>Looks at the origin.</summary>
    public void Look(Vector3 from) => Camera.Transform.SetLocal(from, Space.LookAlong(-from), Vector3.One);

    /// <summary>Passes time in steps of an effect's tick.</summary>
    public void Wait(float seconds)
    {
        for (var i = 0; i < MathF.Round(seconds * 20); i++)
            host.Frame(0.05f);
    }

    /// <summary>The colour in the middle of a picture of this moment.</summary>
    public (int R, int G, int B) Middle()
    {
        var target = Camera.Target ??= new("look", Side, Side);
        Camera.Render();
        var pixels = target.Read();
        var at = (Side / 2 * Side + Side / 2) * 4;
        Camera.Target = null;
        target.Destroy();
        return (pixels[at], pixels[at + 1], pixels[at + 2]);
    }

    public void Dispose()
    {
        Log.Written -= Note;
        host.Dispose();
        ClientFiles.Reload();
        root.Delete(recursive: true);
    }

    void Note(LogLevel level, string text, Exception? cause)
    {
        // Flows of an earlier test may be found failed only now.
        if (level != LogLevel.Info && text != MainThread.FlowFailed)
            Warnings.Add(text);
    }
}
