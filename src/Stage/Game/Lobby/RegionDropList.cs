using ZyrMobile.Client;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Shows the chosen region and how quickly it answers, and drops down the others. Measures are desktop pixels.</summary>
public sealed class RegionDropList
{
    const float RowHeight = 23, PanelHeight = 35, PanelPad = 6, LabelGap = 12, LabelX = 6, NameX = 18, PingGap = 6, PingRight = 3, BoxY = 6;
    const float DotX = 9, DotRadius = 5, RingRadius = 5.5f, ShineRadius = 1.7f;
    const int NameFont = 12, PingFont = 11, LabelFont = 13;
    const string Caption = "Region", WidestPing = "0000 ms";

    static readonly Vector4 frame = Rgb(150, 128, 80), green = Rgb(70, 220, 90), amber = Rgb(255, 190, 60), red = Rgb(230, 70, 60);
    static readonly Vector4 grey = Rgb(150, 150, 150), dotRing = Rgb(20, 20, 20), shade = new(0, 0, 0, 0.85f);

    readonly ClientInfo info;
    readonly float scale, pingX, rowWidth, panelWidth, line;
    readonly UiRect cover, list;
    readonly Row box;
    readonly Row[] rows;
    int selected = -1;

    RegionDropList(UiRect parent, ClientInfo info, float scale)
    {
        (this.info, this.scale) = (info, scale);
        // Of whole pixels; a thinner line could fall between two of them.
        var pixels = parent.Owner.GetAbove<Canvas>()?.Topmost.Scale ?? 1;
        line = Math.Max(1, MathF.Round(pixels * scale)) / pixels;
        pingX = MathF.Ceiling(info.Divisions.Max(region => Measure(region.Name, NameFont)) + NameX + PingGap);
        rowWidth = MathF.Ceiling(pingX + Math.Max(Measure(WidestPing, PingFont), Measure(ServerRegions.ClosedText, PingFont)) + PingRight);
        var caption = MathF.Ceiling(Measure(Caption, LabelFont));
        var boxX = caption + LabelGap;
        panelWidth = boxX + rowWidth + PanelPad;
        float Measure(string? text, int font) => (text ?? "").EnumerateRunes().Sum(rune => parent.LetterWidth(rune.Value, ZyrUi.FontSize(font, scale))) / scale;

        cover = ZyrUi.Cover(parent, "RegionDropListCover", Close);
        cover.Owner.ActiveSelf = false;

        Root = PcLayoutBuilder.Place(parent, "RegionDropList", 0, 0, panelWidth, PanelHeight, scale);
        Root.Owner.Add<Picture>(static black => (black.Color, black.TakesTouches) = (new(0, 0, 0, 1), false));
        Outline(Root, panelWidth, PanelHeight);
        Text(Root, LabelX, caption + 4, PanelHeight, LabelFont).Text = Caption;
        box = MakeRow(Root, "Box", boxX, BoxY, () =>
        {
            if (IsOpen)
                Close();
            else
                Open();
        });
        box.Rect.Owner.Get<Picture>()!.Color = shade;
        Outline(box.Rect, rowWidth, RowHeight);

        var height = RowHeight * info.Divisions.Count;
        list = PcLayoutBuilder.Place(Root, "List", boxX, BoxY + RowHeight, rowWidth, height, scale);
        list.Owner.Add<Picture>(static dark => (dark.Color, dark.TakesTouches) = (shade, false));
        rows = [.. info.Divisions.Select((_, i) => MakeRow(list, $"Row {i}", 0, RowHeight * i, () => Pick(i)))];
        foreach (var row in rows)
        {
            row.Selected = PcLayoutBuilder.AddPicture(row.Rect, "Selected", @"interface\outer\server_select.ddj", 1, 1, rowWidth - 2, RowHeight - 2, scale);
            row.Selected?.Owner.Index = 0;
        }
        Outline(list, rowWidth, height);
        list.Owner.ActiveSelf = false;

        Fader = LobbyFader.Of(Root)!;
        Fader.Set(0);
        Show(ZyrRegions.SavedIndex(info), ZyrRegions.Pings(info));
    }

    public UiRect Root { get; }
    public LobbyFader Fader { get; }
    public int?[]? ShownPings { get; private set; }
    public bool IsOpen => list.Owner.ActiveSelf;

    /// <summary>Gets the region's index.</summary>
    public Action<int>? Picked { get; set; }

    /// <summary>While it says so, nothing opens and nothing can be picked.</summary>
    public Func<bool>? Locked { get; set; }
    public Action? Opened { get; set; }

    /// <returns>Null where there is no choice.</returns>
    public static RegionDropList? Build(UiRect? parent, ClientInfo? info, float scale) =>
        parent == null || !ZyrRegions.Shown(info) ? null : new(parent, info!, scale);

    /// <param name="pings">Milliseconds a region, without a value for one that does not answer; null before they are known.</param>
    public void Show(int index, int?[]? pings)
    {
        selected = index >= 0 && index < rows.Length ? index : -1;
        ShownPings = pings;
        Fill(box, selected);
        for (var i = 0; i < rows.Length; i++)
        {
            Fill(rows[i], i);
            rows[i].Selected?.IsEnabled = i == selected;
        }
    }

    public void Open()
    {
        if (IsOpen || Locked?.Invoke() == true)
            return;
        cover.Owner.Index = int.MaxValue;
        Root.Owner.Index = int.MaxValue;
        cover.Owner.ActiveSelf = list.Owner.ActiveSelf = true;
        Handlers.Run(Opened, "when the regions were opened");
    }

    public void Close() => cover.Owner.ActiveSelf = list.Owner.ActiveSelf = false;

    public void Pick(int index)
    {
        Close();
        if (index != selected && Locked?.Invoke() != true && ServerRegions.Choosable(ShownPings, index))
            Handlers.Run(Picked, index, "to choose a region");
    }

    /// <summary>Places the right edge and the middle, in units from the parent's top left.</summary>
    public void Place(float right, float middle) => LobbyLayout.At(Root, right - Root.Size.X, middle - Root.Size.Y / 2);

    public void Destroy()
    {
        cover.Owner.Destroy();
        Root.Owner.Destroy();
    }

    void Fill(Row row, int index)
    {
        var isKnown = index >= 0;
        row.Ring.IsEnabled = row.Dot.IsEnabled = row.Shine.IsEnabled = isKnown;
        row.Name.Text = isKnown ? info.Divisions[index].Name : "";
        var isMeasured = isKnown && index < ShownPings?.Length;
        var ping = isMeasured ? ShownPings![index] : null;
        row.Ping.Text = isMeasured ? ServerRegions.PingText(ping) : "";
        row.Name.Color = isMeasured && ping == null ? grey : Vector4.One;
        row.Dot.Color = !isMeasured ? grey : ping == null ? red : green;
        row.Shine.Color = Vector4.Lerp(row.Dot.Color, Vector4.One, 0.45f);
        row.Ping.Color = ping is not { } ms ? red : ServerRegions.Band(ms) switch
        {
            PingBand.Good => green,
            PingBand.Fair => amber,
            _ => red,
        };
    }

    Row MakeRow(UiRect parent, string name, float x, float y, Action tapped)
    {
        var rect = PcLayoutBuilder.Place(parent, name, x, y, rowWidth, RowHeight, scale);
        rect.Owner.Add<Picture>(static clear => clear.Color = default);
        rect.Owner.Add<Button>(static button => button.Transition = Transition.None).Clicked += tapped;
        const float middle = RowHeight / 2;
        return new(rect, Disc(DotX, middle, RingRadius, dotRing), Disc(DotX, middle, DotRadius - 0.5f, grey), Disc(DotX - 1.5f, middle - 1.5f, ShineRadius, Vector4.One),
            Text(rect, NameX, pingX - NameX, RowHeight, NameFont), Text(rect, pingX, rowWidth - pingX, RowHeight, PingFont));

        // Rounding its edges would make it an egg, and halves to the even unit would shift one disc in the other.
        SpritePicture Disc(float centreX, float centreY, float radius, Vector4 color)
        {
            var disc = ZyrUi.Rect(rect, "Light");
            disc.Hang(new(0, 1), new(Whole(centreX - radius), -Whole(centreY - radius)), new(Whole(radius * 2)));
            return disc.Owner.Add<SpritePicture>(disc => (disc.Sprite, disc.Color, disc.TakesTouches) = (ZyrUi.Circle, color, false));

            float Whole(float units) => MathF.Round(units * scale, MidpointRounding.AwayFromZero);
        }
    }

    PcText Text(UiRect parent, float x, float width, float height, int font)
    {
        var text = ZyrUi.Label(PcLayoutBuilder.Place(parent, "Text", x, 0, width, height, scale), "", ZyrUi.FontSize(font, scale), Alignment.MiddleLeft, Vector4.One);
        text.Rect.Fill();
        text.Wrap = false;
        return text;
    }

    void Outline(UiRect rect, float width, float height)
    {
        var size = PcLayoutBuilder.Snap(new Vector2(width, height) * scale);
        foreach (var (x, y, w, h) in (ReadOnlySpan<(float, float, float, float)>)
            [(0, 0, size.X, line), (0, size.Y - line, size.X, line), (0, 0, line, size.Y), (size.X - line, 0, line, size.Y)])
        {
            var edge = ZyrUi.Rect(rect, "Line");
            edge.Hang(new(0, 1), new(x, -y), new(w, h));
            edge.Owner.Add<Picture>(static line => (line.Color, line.TakesTouches) = (frame, false));
        }
    }

    static Vector4 Rgb(float r, float g, float b) => new(r / 255, g / 255, b / 255, 1);

    sealed record Row(UiRect Rect, SpritePicture Ring, SpritePicture Dot, SpritePicture Shine, PcText Name, PcText Ping)
    {
        public Picture? Selected { get; set; }
    }
}
