/*
 * Shows a chat that keeps growing, two sliders, a clipped scroll view and a centred text list,
 * each in its own window. Build binds one vertical bar from Bar to the chat and another to the
 * scroll view, so the same control drives both kinds of content. Talk supplies the chat's lines,
 * first in Build and later from Step.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Text lists with their scroll bars, sliders, and a scroll view that a bar drives.</summary>
public sealed class ListsPage : KitPage
{
    PcTextList chat = null!;
    /// <summary>
    /// Counts the lines told so far, and so picks the next one.
    /// </summary>
    int said;

    public override string Name => "lists";

    protected override void Build()
    {
        var window = Window("A talk", 10, 10, 330, 220);
        chat = PcTextList.Create(PcLayoutBuilder.Place(window, "Chat", 22, 46, 260, 150, Scale), 0, Alignment.MiddleLeft, Scale, 15)!;
        (chat.FollowBottom, chat.IndentAfterBreak, chat.Outline, chat.MaxLines) = (true, true, true, 60);
        chat.LineTapped += line => Say(chat.LineText(line) ?? "");
        for (var i = 0; i < 14; i++)
            Talk();
        Bar(window, 296, 62, 118).Bind(chat);

        var slider = Window("Sliders", 10, 240, 330, 110);
        var horizontal = PcScrollBar.CreateHorizontal(PcLayoutBuilder.Place(slider, "Volume", 70, 50, 176, 16, Scale),
            PcLayoutBuilder.OwnSection(Layouts, "ifhorizontalscroll.txt"), 160, Scale)!;
        horizontal.Value = 30;
        // Attached after the starting value, so the 30 is not told as a change.
        horizontal.ValueChanged += value => Say($"Volume {value}");
        var small = PcScrollBar.CreateSlider(PcLayoutBuilder.Place(slider, "Slider", 44, 74, 228, 24, Scale), @"interface\outer\slider.ddj",
            PcLayoutBuilder.OwnSection(Layouts, "ifsliderctrl.txt"), Scale)!;
        // The range comes first, so that 7 is set within 0 to 10.
        small.SetRange(0, 10, 1, keepValue: false);
        small.Value = 7;

        var views = Window("A scroll view", 350, 10, 220, 220);
        var view = PcLayoutBuilder.Place(views, "View", 22, 46, 150, 150, Scale);
        view.Owner.Add<Picture>(static ground => ground.Color = new(0, 0, 0, 0.35f));
        view.Owner.Add<ClipMask>();
        // Twenty rows of 20 fill the 400 pixels, against a view of 150, which leaves 250 to
        // scroll. The ClipMask on the view hides the rest.
        var content = PcLayoutBuilder.Place(view, "Content", 0, 0, 150, 400, Scale);
        for (var i = 0; i < 20; i++)
            Text(content, $"Row {i + 1}", 8, i * 20, 130, 20);
        var scroll = view.Owner.Add<ScrollView>(scroll => scroll.Content = content);
        Bar(views, 186, 62, 118).Bind(scroll);
        scroll.VerticalPosition = 0.5f;

        var colors = Window("Centred", 350, 240, 220, 110);
        var centred = PcTextList.Create(PcLayoutBuilder.Place(colors, "Lines", 20, 44, 180, 54, Scale), 2, Alignment.MiddleCenter, Scale, 18)!;
        // The doubled backslash passes a backslash and an n, not a real line break, so the list
        // itself has to split the text.
        centred.SetText("Three lines\\nof a table's text\\nin one call", ZyrUi.Gold);
    }

    public override void Step(int frame)
    {
        // Adds a line at frames 25, 145, 265 and so on, the first just before the picture at frame
        // 30.
        if (frame % 120 == 25)
            Talk();
    }

    PcScrollBar Bar(UiRect parent, float x, float y, float length) =>
        PcScrollBar.CreateVertical(PcLayoutBuilder.Place(parent, "Scroll", x, y, 16, length, Scale), null, Scale)!;

    void Talk()
    {
        string[] lines =
        [
            "Ada: Has anyone seen the ferry to the lake island? It should have come an hour ago, and my boots are wet.",
            "Bo: Just wait at the pier.", "Cem: I sell arrows, ten gold for a quiver.", "A notice: the gates close at nightfall.",
        ];
        // The remainder goes round the four lines: after the 14 calls in Build, the next index is
        // 14 % 4 = 2. Index 3 is the notice, the one line in gold and bold.
        var at = said++ % lines.Length;
        chat.AddLine(lines[at], at == 3 ? ZyrUi.Gold : Pale, bold: at == 3);
    }
}
