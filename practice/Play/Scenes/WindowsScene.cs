/*
 * Opens a bag with its tooltip, then runs a chain of boxes in which each answer calls Next and so
 * opens the following one. Build loads layouts, texts and textures, shows the bag and queues the
 * actions that open the boxes. Step starts the chain at frame 32 and afterwards only presses
 * Escape or taps the number field; the boxes' callbacks do the rest. Every window gets the same
 * scale, read once from the options.
 */
using System.Globalization;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes;

/// <summary>
/// Whole windows as players see them, built from layout files: a bag with a tooltip, and the boxes one after the other.
/// What it shows is the windows' scale.
/// </summary>
public sealed class WindowsScene : PlayScene
{
    const float UsualScale = 1.25f;

    /// <summary>
    /// Next moves the front action to the back, so the queue keeps its length and the boxes come
    /// round again.
    /// </summary>
    readonly Queue<Action> boxes = new();
    EngineHost host = null!;
    float scale;
    UiRect hud = null!;
    InterfaceRegistry layouts = null!;
    Func<string, string?> text = null!;
    ZyrMessageBox box = null!;
    ZyrInviteBox invitations = null!;

    public override string Name => "windows";
    public override string Shows => "a bag, its tooltip and all boxes, at the windows' scale: 1, 1.25, 2";
    public override IReadOnlyList<int> Pictures => [30, 60, 90, 120, 150, 180];

    public override void Build(EngineHost host, PlayOptions options)
    {
        this.host = host;
        // A missing or unreadable number gives 1.25. The point is the decimal mark whatever the
        // device's language, and "9" is held to 4.
        scale = float.TryParse(options.What, CultureInfo.InvariantCulture, out var named) ? Math.Clamp(named, 0.5f, 4) : UsualScale;
        var files = GameFileSystem.Open(PracticeFolder.Original());
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        layouts = InterfaceRegistry.Shared(files);
        text = TextTable.Load(files, TextFiles.UiSystem).Get;

        hud = ZyrUi.Fill(ZyrUi.Rect((UiRect)ZyrUi.CreateCanvas("Canvas").Transform, "Hud"));
        hud.Owner.Add<Picture>(static picture => picture.Texture = ZyrUiTextures.Get(@"interface\loading\loading_europe_1.ddj"));
        box = new(hud, layouts, text, scale);
        // Asks box each time it is called, so it gives whatever box is shown at that moment.
        invitations = new(hud, layouts, text, scale) { Beneath = () => box.ShownBox };
        ShowBag();

        boxes.Enqueue(() => box.Ask("Do you want to leave your sword with the smith?\nHe needs a day to mend it.", null, null, _ => Next()));
        boxes.Enqueue(() => box.AskNumber("Divide", "How many arrows go into the other slot?", "125", null, _ => Next(), 4, NumPadKind.Quantity, 1, 249));
        boxes.Enqueue(() => invitations.AskParty("Ada", 5, _ => Next()));
        boxes.Enqueue(() => box.Notify("The ferry to the lake island leaves in ten minutes from the old jetty.", Next));
        // Makes a new question box on every round, while the others reuse box and invitations.
        boxes.Enqueue(() => new ZyrSimpleQuestionBox(hud, layouts, text, scale).Ask("Old mill",
            "<sml2><center><font color=255,242,209,122>The mill is dark inside.</font><br>Do you want to <strong>go in</strong> alone?<br><right>The miller</sml2>", 0, null, _ => Next()));
    }

    /// <summary>Each answer brings the next box; in pictures, all are refused.</summary>
    public override void Step(int frame)
    {
        // The picture at 30 shows the bag alone. The first box opens at 32 and is taken at 60;
        // Escape at 62 refuses it, which brings the second for 90, and so on to the fifth at 180.
        if (frame == 32)
            Next();
        else if (frame is 62 or 92 or 122 or 152)
            host.Window.Script.Press(Key.Escape);
        // Phones show the number pad for it.
        else if (frame == 70 && hud.Owner.GetBelow<PcEdit>() is { TapInstead: { } tap } edit)
            tap(edit);
    }

    void Next()
    {
        // Put back before it is shown, so the queue is whole again even if the box answers at
        // once. The queue must have been filled by then, as Dequeue throws on an empty one.
        var show = boxes.Dequeue();
        boxes.Enqueue(show);
        show();
    }

    void ShowBag()
    {
        var bag = PcLayoutBuilder.Build(hud, layouts, "ifsatchel.txt", "Create", text, scale);
        bag.MoveTo(12, 12);
        // Only hides the bag; its controls stay as they are.
        bag.Button("GDR_SATCHEL_CLOSE")!.Clicked += () => bag.Root.Owner.ActiveSelf = false;
        bag.SetText("GDR_SATCHEL_GOLD", GoldText.Format(1_204_500));
        bag.Spin("GDR_SATCHEL_SPIN")!.SetRange(0, 2);
        bag.Check("GDR_SATCHEL_LOCK")!.On = true;
        (string Icon, int Stack)[] items = [("sword", 0), ("shield", 0), ("bow", 0), ("arrows", 250), ("potion", 30), ("cape", 0), ("chest", 0), ("legs", 0), ("feet", 0)];
        var cells = PcLayoutBuilder.Grid(bag["GDR_SATCHEL_SLOTS"]!, "Slot", 0, 0, 6, 5, 32, 32, 32, 32, scale);
        // The grid has 6 * 5 = 30 cells and nine items, so cells from 9 on get null. Only the
        // arrows and the potion show a count.
        for (var i = 0; i < cells.Length; i++)
            new PcSlot(cells[i], (byte)i, null, scale, null).Set(i < items.Length ? Item(items[i].Icon, items[i].Stack) : null, showCount: i < items.Length && items[i].Stack > 0);

        var bubble = new HelpBubble(hud, "Bubble", scale);
        bubble.Show([new("Ash bow (+3)", 0xFFF2D17A), new("", 0), new("Attack 42 ~ 51", uint.MaxValue), new("Range 18 m", uint.MaxValue)]);
        Span<Vector2> corners = stackalloc Vector2[4];
        // Cell 2 holds the bow that the bubble describes, so a change in the order of items has to
        // move this index too.
        cells[2].Corners(corners);
        bubble.PlaceAtSlot(corners);
    }

    /// <summary>
    /// A stack of 0 stands for a thing that doesn't pile up: it gets a most of 1 and another type
    /// than the arrows' 250, which may go to 1000.
    /// </summary>
    static ZyrItem Item(string icon, int stack) => new()
    {
        RefItemId = 1, Stack = (ushort)stack,
        Ref = new()
        {
            IconPath = $@"item\vale\{icon}.ddj",
            Type = stack > 0 ? new(0, 0, 3, 3, 1, 1) : new(0, 0, 3, 1, 6, 2),
            Item = new() { MaxStack = stack > 0 ? 1000 : 1 },
        },
    };
}
