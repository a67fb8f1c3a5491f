/*
 * Picks a page by name, prepares the files it draws from, and hands it a canvas and a scale.
 * KitScene.Build does this once and then passes each frame on to the page's Step. KitPage is the
 * base of the pages: Open stores the canvas and scale and calls the page's own Build, which uses
 * the shared helpers Window, Text and Say.
 */
using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>
/// One page for each widget of the game's windows, on the practice world's pictures. What it shows is a page's name,
/// and the windows' scale after it: "frames", "frames-2".
/// </summary>
public sealed class KitScene : PlayScene
{
    const float UsualScale = 1.25f;

    KitPage page = null!;

    public override string Name => "kit";
    public override string Shows => $"the widgets of the game's windows: {string.Join(", ", Named<KitPage>.All.Select(static page => page.Name))}";
    /// <summary>
    /// The page is null until Build has chosen one, and until then the base scene's frames are
    /// given.
    /// </summary>
    public override IReadOnlyList<int> Pictures => page?.Pictures ?? base.Pictures;

    public override void Build(EngineHost host, PlayOptions options)
    {
        // "frames-2" gives "frames" and "2". An empty text still gives one empty part, which falls
        // back to "frames", so "-2" means that page at scale 2.
        var parts = options.What.Split('-');
        page = Named<KitPage>.Find(parts[0] == "" ? "frames" : parts[0]);
        // The invariant culture reads "1.5" alike on every machine. A missing or unreadable number
        // gives 1.25, and "frames-9" is held to 4.
        var scale = parts.Length > 1 && float.TryParse(parts[1], CultureInfo.InvariantCulture, out var named) ? Math.Clamp(named, 0.5f, 4) : UsualScale;

        var files = GameFileSystem.Open(PracticeFolder.Original());
        // Textures need their source before the first one is fetched below, and Layouts must be
        // set before page.Open, since pages read it while building.
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        page.Layouts = InterfaceRegistry.Shared(files);

        var canvas = (UiRect)ZyrUi.CreateCanvas("Canvas").Transform;
        var ground = ZyrUi.Fill(ZyrUi.Rect(canvas, "Ground"));
        ground.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        page.Open(ZyrUi.Fill(ZyrUi.Rect(canvas, "Page")), scale);
    }

    public override void Step(int frame) => page.Step(frame);
}

/// <summary>What one page of the scene shows.</summary>
public abstract class KitPage
{
    protected static readonly Vector4 Pale = new(254 / 255f, 251 / 255f, 216 / 255f, 1), Dim = new(0.7f, 0.7f, 0.66f, 1), White = Vector4.One;

    Label? said;

    public abstract string Name { get; }
    public virtual IReadOnlyList<int> Pictures => [30];

    public InterfaceRegistry Layouts { get; set; } = null!;
    protected UiRect Canvas { get; private set; } = null!;
    protected float Scale { get; private set; }

    public void Open(UiRect canvas, float scale)
    {
        (Canvas, Scale) = (canvas, scale);
        // Canvas and Scale have to be set by now, because Window, Text and Say use them.
        Build();
    }

    public virtual void Step(int frame) { }

    protected abstract void Build();

    /// <summary>A framed window with a title and a ground, in desktop pixels from the top left of the screen.</summary>
    protected UiRect Window(string title, float x, float y, float width, float height)
    {
        var frame = PcLayoutBuilder.MainFrame(Canvas, title, @"interface\frame\mframe_wnd_", width, height, title, Scale);
        // Closing only switches the window off; its objects stay, so a page may go on using them
        // in Step.
        frame.Button("Close")!.Clicked += () => frame.Root.Owner.ActiveSelf = false;
        frame.MoveTo(x, y);
        var window = frame.Root;
        // Leaves 36 pixels at the top for the title and 12 on the other sides: 36 + (height - 48)
        // ends 12 above the bottom.
        var ground = PcLayoutBuilder.Place(window, "Tile", 12, 36, width - 24, height - 48, Scale);
        PcLayoutBuilder.Tile(ground, PcLayoutBuilder.GroundTile, Scale);
        // The tile is added after the frame's own pieces, so it is moved to the front of the child
        // order to lie behind them.
        ground.Owner.Index = 0;
        return window;
    }

    protected PcText Text(UiRect parent, string text, float x, float y, float width, float height = 14, Alignment align = Alignment.MiddleLeft, Vector4? color = null) =>
        PcLayoutBuilder.AddText(parent, text, x, y, width, height, align, color ?? Pale, Scale);

    /// <summary>Shows what a control told.</summary>
    protected void Say(string what)
    {
        // The label is made on the first message and reused, so each message replaces the last.
        if (said == null)
        {
            said = ZyrUi.Label(Canvas, "", 16, Alignment.LowerCenter, White);
            said.Rect.Fill(new(20, 8, 20, 0));
            said.Owner.Add<Outline>().Color = new(0, 0, 0, 0.8f);
        }
        said.Text = what;
    }
}
