/*
 * Draws sample lines in several scripts and all alignments in one window, and beside it a panel
 * whose children are placed by its layout. Build does everything once; only the panel's buttons
 * act later, through Say.
 */
using ZyrMobile.Data;
using ZyrMobile.IO;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Scenes.Kit;

/// <summary>Labels in all scripts, and a panel made in code.</summary>
public sealed class TextsPage : KitPage
{
    public override string Name => "texts";

    protected override void Build()
    {
        var window = Window("Texts", 10, 10, 330, 300);
        var y = 46;
        foreach (var text in (string[])
            ["The quick fox greets the lazy hound.", "Straße, façade, señor, Łódź", "Привет, путник! Добро пожаловать.", "ようこそ、旅の方。 환영합니다. 欢迎",
             "مرحبا بك في الوادي", "Level 12 מגן של אור (3)", "ยินดีต้อนรับ นักเดินทาง"])
        {
            Text(window, text, 24, y, 280, 18);
            y += 20;
        }
        // The language is shared state, so it is switched just for the one line in TCVN3 encoding
        // and set back at once. Left on Vietnam, it would still hold for the texts made after it.
        TextLanguage.Current = TextLanguage.Vietnam;
        Text(window, Tcvn3.FromUnicode("Chào mừng lữ khách đến thung lũng."), 24, y, 280, 18);
        TextLanguage.Current = TextLanguage.English;
        // All labels share one rectangle, and each shows its alignment's number at the place where
        // that alignment puts it.
        foreach (var align in Enum.GetValues<Alignment>())
            Text(window, $"{(int)align}", 24, y + 24, 280, 64, align, ZyrUi.Gold);

        var panel = ZyrUi.Panel(Canvas, "Panel", ZyrUi.PanelColor, 16, 10);
        // Hung from the top right corner, 40 pixels in from both edges.
        panel.Hang(new(1, 1), new(-40, -40), new(460, 420));
        ZyrUi.Label(panel, "A panel", 28, Alignment.MiddleCenter, ZyrUi.Gold);
        ZyrUi.Label(panel, "Its children stand below each other, as wide as the panel, and long texts wrap at its edge.", 20, Alignment.UpperLeft, height: 84);
        ZyrUi.Input(panel, "Your name", password: false, 44);
        ZyrUi.Input(panel, "Your password", password: true, 44);
        var row = ZyrUi.Row(panel, 52, 12);
        ZyrUi.Button(row, "Accept", () => Say("Accepted"), 52);
        ZyrUi.Button(row, "Refuse", () => Say("Refused"), 52).Interactable = false;
    }
}
