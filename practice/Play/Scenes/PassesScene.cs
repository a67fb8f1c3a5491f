/*
 * Shows the lake shore in a grid of tiles, two for each display pass, off and on. Build makes a
 * render target per tile and puts it on the canvas; Step first waits for the land, then points the
 * camera at one target for 40 frames before going on to the next. Because the passes are global
 * switches, they are set anew in each frame for the tile whose turn it is.
 */
using ZyrMobile.Engine.Drawing;
using static ZyrMobile.Practice.Play.Scenes.InterfaceArt;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>One view again and again, without and with each display pass. One of the pictures moves at a time.</summary>
public sealed class PassesScene : PlayScene
{
    const int FramesEach = 40;
    const float LongestWait = 20;

    readonly List<(Action<bool> Switch, bool On, RenderTarget Shown)> tiles = [];
    LakeShore shore = null!;
    EngineHost host = null!;
    bool isSettled;

    public override string Name => "passes";
    public override string Shows => "one view with each display pass off and on; WHAT may be one of them";
    /// <summary>
    /// Depends on the tiles, so it holds only after Build: six passes give 12 tiles and frame 481,
    /// when each tile has had its turn.
    /// </summary>
    public override IReadOnlyList<int> Pictures => [tiles.Count * FramesEach + 1];

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        PracticeModels.Open();
        shore = new();
        var canvas = Canvas(Ground);
        var chosen = LakeShore.Passes.Where(pass => options.What == "" || pass.Name == options.What).ToList();
        // A single pass gets its two tiles one above the other. Six passes make 12 tiles in 4
        // columns and (6 + 1) / 2 = 3 rows.
        var (columns, rows) = chosen.Count == 1 ? (1, 2) : (4, (chosen.Count + 1) / 2);
        float width = 1280f / columns, height = 720f / rows;
        foreach (var (name, change) in chosen)
            foreach (var on in (bool[])[false, true])
            {
                // The count before adding is the tile's index: tile 5 of a 4 by 3 grid lies in
                // column 1, row 1, at 320, 240.
                var at = new Vector2(tiles.Count % columns * width, tiles.Count / columns * height);
                // Sized in the window's pixels, while the canvas is laid out as 1280 by 720; the 4
                // taken off match the margin of 2 on each side.
                var target = new RenderTarget(name, (int)(host.Window.Width / columns) - 4, (int)(host.Window.Height / rows) - 4);
                At(canvas, name, at.X + 2, at.Y + 2, width - 4, height - 4).Owner.Add<Picture>().Texture = target.Color;
                Text(At(canvas, "Name", at.X + 10, at.Y + 6, width - 20, 20), $"{name} {(on ? "on" : "off")}", 14, Pale);
                tiles.Add((change, on, target));
            }
    }

    public override void Step(int frame)
    {
        for (var until = Clock.Real + LongestWait; !isSettled && Clock.Real < until; isSettled = shore.Land.IsSettled)
        {
            shore.Step();
            host.Frame(0.1f);
        }
        // Set even when the wait ran out, or each later frame would wait up to 20 seconds again.
        isSettled = true;
        // Frames 1 to 40 draw tile 0, 41 to 80 tile 1, and so on round the list.
        var (change, on, target) = tiles[(frame - 1) / FramesEach % tiles.Count];
        // Everything goes off first, so that a tile differs from its neighbour by its own pass
        // alone.
        LakeShore.SwitchAll(false);
        change(on);
        shore.Land.Camera.Target = target;
        shore.Step();
    }
}
