using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.App;

/// <summary>The game as a program: its window, and what it fills the window with.</summary>
public static class GameProgram
{
    public const string Name = "Kestrava";

    static readonly Vector4 Gold = new(0.95f, 0.82f, 0.48f, 1);

    /// <summary>Opens the window and starts the game in it; the caller runs its frames.</summary>
    /// <exception cref="PlatformNotSupportedException">There is no display or no OpenGL 3.3; the message says which.</exception>
    public static EngineHost Open(HostOptions options)
    {
        var host = new EngineHost(options);
        EngineHost.Load([], ShowName, []);
        return host;
    }

    static void ShowName()
    {
        var canvas = UiRect.New("Title");
        canvas.Owner.Add<Canvas>();
        var name = UiRect.New("Name", canvas);
        name.Fill();
        name.Owner.Add<Label>(label =>
            (label.Text, label.Size, label.Color, label.Alignment) = (Name, 48, Gold, Alignment.MiddleCenter));
    }
}
