/*
 * Builds a hidden strip below the HUD's top edge once, then follows the walk by polling. Each Tick
 * reads the path's state and target, shows the strip in every phase but Idle, and rewrites the
 * label only when one of the two has changed. The strip holds no walk state of its own beyond what
 * it last wrote.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrAutoPath
{
    /// <summary>Says at the screen's top where the player is walking, and lets him stop it.</summary>
    public sealed class Bar
    {
        const float Width = 330, Height = 26, Below = 64, Side = 8, ButtonRoom = 30, ButtonSize = 22, ButtonInset = 2;
        const int TextSize = 13, ButtonTextSize = 12;

        readonly UiRect root;
        readonly PcText label;
        (Phase State, string Target) shown;

        public Bar(UiRect hud, float scale, Action stop)
        {
            root = ZyrUi.Rect(hud, "Auto-path bar");
            root.Hang(new(0.5f, 1), new Vector2(0, -Below) * scale, new Vector2(Width, Height) * scale);
            root.Owner.Add<Picture>(static ground => (ground.Color, ground.TakesTouches) = (new(0, 0, 0, 0.68f), false));
            root.Owner.Add<Outline>(static line => (line.Color, line.Distance) = (new(0.96f, 0.77f, 0.26f, 0.9f), new(1.5f, -1.5f)));
            label = ZyrUi.Label(root, "", ZyrUi.FontSize(TextSize, scale), Alignment.MiddleCenter, new(1, 0.95f, 0.8f, 1));
            // Leaves 330 - 8 - 30 = 292 units for text; the button takes 22 + 2 of the 30, so 6
            // stay free between them.
            ZyrUi.Anchor(label.Rect, Vector2.Zero, Vector2.One, new(Side * scale, 0), new(-ButtonRoom * scale, 0));
            var button = ZyrUi.Button(root, "X", stop, ButtonSize * scale);
            ((UiRect)button.Transform).Hang(new(1, 0.5f), new Vector2(-ButtonInset * scale, 0), new(ButtonSize * scale));
            button.Owner.GetBelow<Label>(inactiveToo: true)!.Size = ZyrUi.FontSize(ButtonTextSize, scale);
            root.Owner.ActiveSelf = false;
            ScreenSpace.Of(hud).Claim(ScreenPlace.WayBar, root);
        }

        public void Tick(ZyrAutoPath path)
        {
            var runs = path.State != Phase.Idle;
            // Only on appearing, so a replan with the bar still up doesn't reorder it.
            if (runs && !root.Owner.ActiveSelf)
                root.Owner.Index = int.MaxValue;
            root.Owner.KeepActive(runs);
            // The first run always writes, as the default holds Idle; hiding keeps the last pair,
            // whose text is still right.
            if (!runs || shown == (path.State, path.Target))
                return;
            shown = (path.State, path.Target);
            label.Text = (path.State == Phase.Planning ? "Finding the way to: " : "Going to: ") + path.Target;
        }
    }
}
