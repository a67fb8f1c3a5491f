using ZyrMobile.App;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Practice.Play;

/// <summary>Shows one test scene: for a person until the window closes, or for so many frames with pictures.</summary>
public static class SceneRun
{
    // A run without a person takes equal steps, so that its pictures are the same each time.
    const float Step = 1f / 60;

    public static int Show(PlayOptions options)
    {
        var scene = Named<PlayScene>.Find(options.Scene!);
        using var host = new EngineHost(new($"{GameProgram.Name}: {scene.Name}", options.Width, options.Height, options.Headless, options.Phone,
            Local: true, Path.Combine(AppContext.BaseDirectory, "practice", "scenes")));
        Cameras.Scale = options.Scale ?? 1;
        scene.Build(host, options);

        var last = options.Frames > 0 ? options.Frames : options.Shots != null || options.Headless ? scene.Pictures.Max() : int.MaxValue;
        var even = options.Headless || options.Shots != null;
        for (var frame = 1; frame <= last && !host.IsQuitting; frame++)
        {
            scene.Step(frame);
            if (options.Shots != null && scene.Pictures.Contains(frame))
                SaveNext(host, Path.Combine(options.Shots, $"{scene.Name}{Suffix(options.What)}-{frame:0000}.png"));
            host.Frame(even ? Step : null);
        }
        return 0;
    }

    static string Suffix(string what) => what == "" ? "" : "-" + Path.GetFileNameWithoutExtension(what.Replace('\\', '/'));

    static void SaveNext(EngineHost host, string path)
    {
        host.Rendered += Save;

        void Save()
        {
            host.Rendered -= Save;
            host.Window.SavePicture(path);
            Console.WriteLine(path);
        }
    }
}
