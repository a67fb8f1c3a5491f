using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>How long the player can't chat.</summary>
sealed class ChatCountdown
{
    const uint FillArgb = 0xFF1B2861, TextArgb = 0xFFA0F799;
    const float Width = 160;

    readonly HudKit kit;
    readonly UiRect root;
    readonly PcText text;
    int shown = -1;

    /// <param name="at">Where it hangs in its parent.</param>
    public ChatCountdown(UiRect parent, HudKit kit, Vector2 at, Vector2 position)
    {
        this.kit = kit;
        root = ZyrUi.Rect(parent, "Chat penalty");
        root.Hang(at, position, HudKit.Snap(new Vector2(Width, 20) * kit.Scale));
        root.Owner.Add<Picture>(static fill => (fill.Color, fill.TakesTouches) = (HudKit.Argb(FillArgb), false));
        text = PcLayoutBuilder.Caption(root, "", SidePanelKit.FontSize(kit, 12), Alignment.MiddleLeft, HudKit.Argb(TextArgb), new(4 * kit.Scale, 0, 2 * kit.Scale, 0));
        text.SmallestSize = 8;
        root.Owner.ActiveSelf = false;
    }

    /// <summary>0 while there is none.</summary>
    public float Height => root.Owner.ActiveSelf ? root.Size.Y : 0;

    /// <param name="seconds">−1 hides it.</param>
    /// <returns>Whether it came or went.</returns>
    public bool Show(int seconds)
    {
        if (seconds == shown)
            return false;
        shown = seconds;
        var wasThere = root.Owner.ActiveSelf;
        root.Owner.ActiveSelf = seconds >= 0;
        if (seconds >= 0)
            text.Text = ChatSendLock.LabelFor(seconds, kit.Resolve);
        return wasThere != root.Owner.ActiveSelf;
    }
}
