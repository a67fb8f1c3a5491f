/*
 * Draws a crowded interface with this engine and with Raylib and compares the time of a frame.
 * Build makes our canvas once and returns a step that touches only a tenth of it, while Peer
 * returns a step that draws everything anew. Both take places, textures and texts from the same
 * small functions at the end of the class, which depend on nothing but the number and the frame.
 * The scene's name decides whether pixels are filled: "interface" goes without, "filled interface"
 * with them.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Bench;

/// <summary>
/// A full screen of the interface in a window of 64 x 64 pixels: pictures that move and labels whose text
/// changes, a tenth of them each frame, beside the peer drawing the same.
/// </summary>
static partial class Interface
{
    const int Pictures = 5000, Labels = 500, Textures = 4, TextureSide = 16, FontSize = 14;

    const int WarmFrames = 500;

    // Each frame changes one of so many shares.
    const int Shares = 10;

    // A software driver pays for every pixel of every quad, which says nothing about either engine. With this
    // switch it does all but fill them.
    const int FillNothing = 0x8C89;

    /// <summary>
    /// Made in advance, so that changing a label creates no string and the bytes counted a frame
    /// aren't the benchmark's own.
    /// </summary>
    static readonly string[] texts = [.. Enumerable.Range(0, 1000).Select(static i => $"Label {i:000}")];

    public static void Run()
    {
        // This branch returns before OwnShare.Measure, so a run that is itself being measured
        // doesn't begin another measurement.
        if (OwnShare.IsMeasured)
        {
            if (OwnShare.IsPossible())
                Compare("filled interface", "without the device's share");
            return;
        }
        Compare("interface", "drawn without filling pixels");
        Compare("filled interface", "pixels filled");
        OwnShare.Measure("interface");
    }

    /// <summary>The peer's side.</summary>
    public static Action<int> Peer(bool fills)
    {
        // The geometric mean of the width's and the height's ratio to the reference size: 0.04 and
        // 0.09 would give 0.06.
        var scale = MathF.Sqrt(EngineScenes.Side / Canvas.ReferenceWidth * (EngineScenes.Side / Canvas.ReferenceHeight));
        var textures = Enumerable.Range(0, Textures)
            .Select(static i => Raylib.LoadTextureFromImage(Raylib.GenImageColor(TextureSide, TextureSide, new Color(60 * i, 100, 200, 255)))).ToArray();
        var font = Raylib.GetFontDefault();
        if (!fills)
            FillNoPixels();
        return frame =>
        {
            for (var i = 0; i < Pictures; i++)
            {
                var at = PictureAt(i, frame) * scale;
                Raylib.DrawTexturePro(textures[TextureOf(i)], new(0, 0, TextureSide, TextureSide), new(at.X, at.Y, 10 * scale, 10 * scale),
                    Vector2.Zero, 0, Color.White);
            }
            for (var i = 0; i < Labels; i++)
                Raylib.DrawTextEx(font, TextOf(i, frame), LabelAt(i) * scale, FontSize * scale, scale, Color.White);
        };
    }

    /// <summary>
    /// The host comes first, because textures and the switch for filling need its graphics context.
    /// The same scene name goes to the peer, so both sides must understand it alike.
    /// </summary>
    static void Compare(string scene, string how)
    {
        using var host = new EngineHost(new("bench", EngineScenes.Side, EngineScenes.Side, Headless: true));
        var step = Build();
        if (scene == "interface")
            FillNoPixels();
        // Long frames leave the compiler few chances to see what is hot.
        for (var frame = 0; frame < WarmFrames; frame++)
        {
            step(frame);
            host.Frame(0.016f);
        }
        var (ours, bytes) = Engine.Time(host, step);
        var peer = Engine.PeerTime(scene);
        Console.WriteLine(FormattableString.Invariant(
            $"{Pictures:N0} pictures and {Labels} labels, a tenth changed, {how}: ours {ours:0.00} ms, peer {peer:0.00} ms, ratio {ours / peer:0.00}"));
        if (scene != "interface")
            return;
        // Steps that change nothing show what a frame costs when the interface merely stays on the
        // screen.
        var (still, stillBytes) = Engine.Time(host, static _ => { });
        Console.WriteLine(FormattableString.Invariant($"the same unchanged: {still:0.00} ms, {stillBytes} bytes allocated a frame; changed: {bytes}"));
    }

    static Action<int> Build()
    {
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var textures = Enumerable.Range(0, Textures).Select(static i =>
        {
            var pixels = new byte[TextureSide * TextureSide * 4];
            // As little-endian bytes this is red 60 * i, green 100, blue 200 and full alpha, the
            // peer's colours. The highest red is 180, so it never spills into green.
            MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0xffc86400 | (uint)(60 * i));
            return ZyrMobile.Engine.Drawing.Texture.From($"{i}", TextureSide, TextureSide, pixels);
        }).ToArray();
        var pictures = new UiRect[Pictures];
        for (var i = 0; i < Pictures; i++)
        {
            pictures[i] = Place(canvas, PictureAt(i, 0), new(10, 10));
            pictures[i].Owner.Add<Picture>().Texture = textures[TextureOf(i)];
        }
        var labels = new Label[Labels];
        for (var i = 0; i < Labels; i++)
        {
            labels[i] = Place(canvas, LabelAt(i), new(60, 20)).Owner.Add<Label>();
            (labels[i].Size, labels[i].Wrap, labels[i].Text) = (FontSize, false, TextOf(i, 0));
        }
        return frame =>
        {
            // Frame 13 changes numbers 3, 13, 23 and so on: 500 pictures and 50 labels.
            for (var i = frame % Shares; i < Pictures; i += Shares)
            {
                var at = PictureAt(i, frame);
                // Places are counted downwards from the top, but the canvas counts upwards, hence
                // the sign, here as in Place.
                pictures[i].AnchoredPosition = at with { Y = -at.Y };
            }
            for (var i = frame % Shares; i < Labels; i += Shares)
                labels[i].Text = TextOf(i, frame);
        };
    }

    static UiRect Place(UiRect canvas, Vector2 at, Vector2 size)
    {
        var rect = UiRect.New("thing", canvas);
        rect.Hang(new(0, 1), at with { Y = -at.Y }, size);
        return rect;
    }

    // All numbers change every tenth frame, each in its turn.
    static int Turn(int number, int frame) => (frame + Shares - 1 - number % Shares) / Shares;

    /// <summary>
    /// A grid of 100 columns and 50 rows. The turn shifts a picture by 0 to 7 and then starts over,
    /// so consecutive turns always differ and it stays near its place.
    /// </summary>
    static Vector2 PictureAt(int number, int frame) => new(number % 100 * 12.5f + (Turn(number, frame) & 7), number / 100 * 14);
    /// <summary>
    /// Runs of 16 neighbours share a texture: 0 to 15 have the first, 16 to 31 the second, and 64
    /// has the first again.
    /// </summary>
    static int TextureOf(int number) => number / 16 % Textures;
    static Vector2 LabelAt(int number) => new(number % 20 * 62, number / 20 * 28);
    static string TextOf(int number, int frame) => texts[(number + Turn(number, frame)) % texts.Length];

    /// <summary>
    /// Acts on the graphics context that is current, so a window must be open already. It stays on
    /// for all that is drawn there later, and does nothing on systems other than Linux.
    /// </summary>
    internal static void FillNoPixels()
    {
        if (OperatingSystem.IsLinux())
            Enable(FillNothing);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glEnable")]
    private static partial void Enable(int what);
}
