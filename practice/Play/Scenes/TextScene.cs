/*
 * Fills one page with text in a single pass of Build, and nothing here changes it afterwards. The
 * left side steps a running y through the sample lines, once for each size, while the right side
 * puts its examples of shadow, outline, markup, alignment, wrapping, scaling, turning and
 * shrinking at fixed places from x = 800 on. The imported Text helper returns the label it makes,
 * so a style is set on that label or a component is added to its Owner.
 */
using static ZyrMobile.Practice.Play.Scenes.InterfaceArt;

namespace ZyrMobile.Practice.Play.Scenes;

public sealed class TextScene : PlayScene
{
    static readonly (string Language, string Text)[] samples =
    [
        ("English", "The quick brown fox jumps over the lazy dog: 0123456789, “quoted” (and more)!"),
        ("Tiếng Việt", "Đường phố Hà Nội đông đúc; quyển sách ấy rất hay. Ở đâu? Ấn Độ, Nghệ Tĩnh."),
        ("한국어", "빠른 갈색 여우가 게으른 개를 뛰어넘는다. 아침 시장에 사람들이 모였다!"),
        ("中文", "敏捷的棕色狐狸跳过了懒狗。清晨的山谷裡，河水靜靜流過；歡迎光臨！"),
        ("ไทย", "สุนัขจิ้งจอกสีน้ำตาลกระโดดข้ามสุนัขขี้เกียจ ที่นี่ ปั๊มน้ำ ผู้ใหญ่"),
        // Shaped and put in visual order, as the game hands it over.
        ("العربية", "\ufee2\ufedf\ufe8e\ufecc\ufedf\ufe8e\ufe91 \ufe8e\ufe92\ufea3\ufeae\ufee3 \u060c\ufee1\ufefc\ufeb4\ufedf\ufe8d"),
    ];

    public override string Name => "text";
    public override string Shows => "texts in the game's languages, several sizes, styles and alignments";

    public override void Build(EngineHost host, PlayOptions options)
    {
        var canvas = Canvas(Ground);
        var y = 10f;
        foreach (var size in (int[])[11, 12, 14, 16, 20])
        {
            foreach (var (_, text) in samples)
            {
                // A line is 1.4 times its size in height: the six samples at size 11 take 6 * 15.4
                // = 92.4, and with the gap of 6 the next size starts at 108.4.
                Text(At(canvas, "Line", 46, y, 700, size * 1.4f), text, size, Pale);
                y += size * 1.4f;
            }
            // y has passed the whole block by now, so the block's height is taken off again to put
            // the number beside its first sample; for 11 that is 102.4 - 92.4 = 10.
            Text(At(canvas, "Size", 10, y - size * 1.4f * samples.Length, 30, size * 1.4f), $"{size}", 11, Gold);
            y += 6;
        }

        Text(At(canvas, "Title", 800, 10, 470, 40), "Kestrava · 歡迎光臨", 32, Gold).Owner.Add<Shadow>(
            shadow => (shadow.Color, shadow.Distance) = (new(0, 0, 0, 0.9f), new(2, -2)));
        Text(At(canvas, "Outlined", 800, 54, 470, 24), "Outlined over anything", 16, Pale).Owner.Add<Outline>(
            outline => (outline.Color, outline.Distance) = (new(0.6f, 0.1f, 0.1f, 1), new(1, -1)));
        var styles = Text(At(canvas, "Styles", 800, 80, 470, 24), "plain <b>bold</b> <color=#FF8040>orange <b>both</b></color> plain <i>no mark</i>", 16, Pale);
        styles.RichText = true;
        Text(At(canvas, "Italic", 800, 104, 230, 24), "Italic: Đường phố", 16, Pale).Italic = true;
        Text(At(canvas, "Bold", 1030, 104, 230, 24), "Bold: Đường 한국어 中文", 16, Pale).Bold = true;

        for (var i = 0; i < 9; i++)
        {
            // Three to a row: i = 5 lands at x = 800 + 2 * 158 = 1116 and y = 140 + 76 = 216. The
            // same i is cast to Alignment, so the grid relies on that enum's values running from 0
            // to 8.
            var box = At(canvas, "Box", 800 + i % 3 * 158, 140 + i / 3 * 76, 150, 70);
            box.Owner.Add<Picture>().Color = Panel;
            var text = UiRect.New("Text", box);
            text.Fill(new(4));
            Text(text, $"{(Alignment)i}\ntwo lines", 12, Dim, (Alignment)i);
        }

        var wrapped = At(canvas, "Wrapped", 800, 372, 228, 200);
        wrapped.Owner.Add<Picture>().Color = Panel;
        var column = At(wrapped, "Text", 8, 6, 212, 188);
        var prose = Text(column, "Words wrap at the edge, and averyveryverylongwordthatfitsnowhere is cut.\n中文可以在任何字之间换行，但句号不会单独在行首。\nไทยไม่มีช่องว่างระหว่างคำ", 14, Pale, Alignment.UpperLeft);
        prose.Wrap = true;

        // The same letters inside a window that is scaled itself stay as sharp.
        var scaled = At(canvas, "Scaled", 1040, 372, 228, 90);
        scaled.Owner.Add<Picture>().Color = Panel;
        // The children keep unscaled sizes, so the panel of 228 by 90 shows at 182.4 by 72.
        scaled.LocalScale = new(0.8f, 0.8f, 1);
        Text(At(scaled, "Text", 8, 6, 212, 24), "Scaled to 0.8: sharp", 16, Pale);
        Text(At(scaled, "Text", 8, 34, 212, 24), "Đường phố Hà Nội", 14, Pale);

        var turned = At(canvas, "Turned", 1060, 480, 180, 24);
        turned.LocalRotation = Space.Turn(0, 0, -12);
        Text(turned, "Turned by 12°", 18, Gold);

        var shrunk = At(canvas, "Shrunk", 1040, 540, 120, 24);
        shrunk.Owner.Add<Picture>().Color = Panel;
        var fitting = UiRect.New("Text", shrunk);
        fitting.Fill();
        Text(fitting, "Shrinks until it fits the box", 18, Pale, Alignment.MiddleCenter).SmallestSize = 6;

        Text(At(canvas, "Broken", 800, 584, 470, 24), "Broken \ud800 half, \u0007control, 👍, no font: \ue123", 14, Dim);
        // A font that draws one code's letters from another's places.
        var coded = Text(At(canvas, "Coded", 800, 610, 470, 24), "§\u00ad\u00eang (coded)", 14, Dim);
        // The first three codes come out as Đ, ư and ờ; any other code maps to itself, which
        // leaves "ng (coded)" as written.
        coded.Font = Font.Default.Mapped(static c => c switch { '§' => 'Đ', 0xad => 'ư', 0xea => 'ờ', _ => c });
    }
}
