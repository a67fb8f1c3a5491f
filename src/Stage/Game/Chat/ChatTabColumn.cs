using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;
using Tab = ZyrMobile.Data.ChatPanelRules.Tab;

namespace ZyrMobile.Stage.Game;

/// <summary>The chat's tabs below each other; those that the server doesn't have leave no gap.</summary>
sealed class ChatTabColumn
{
    readonly (UiRect Root, Picture Back, PcText Label)[] tabs = new (UiRect, Picture, PcText)[ChatPanelRules.TabCount];
    readonly Picture lamp;
    readonly Dictionary<byte, Texture> drawnLamps = [];
    (Tab Tab, byte Job) lampSeen = ((Tab)(-1), 0);
    int shownSeen;

    public ChatTabColumn(UiRect panel, HudKit kit, Action<Tab> selected)
    {
        var column = ZyrUi.Anchor(ZyrUi.Rect(panel, "Tabs"), Vector2.Zero, new(0, 1), Vector2.Zero, new(TabWidth, 0));
        column.Owner.Add<Picture>(static ground => ground.Color = ChatPanel.TabColumnColor);
        for (var i = 0; i < tabs.Length; i++)
        {
            var tab = (Tab)i;
            var rect = At(column, "Tab " + tab, 0, 0, TabWidth, TabHeight);
            var back = Tappable(rect, () => selected(tab));
            var label = PcLayoutBuilder.Caption(rect, "", FontSize(kit, 13), Alignment.MiddleCenter, Vector4.One, new(2, 0, 2, 0));
            label.SmallestSize = Math.Max(1, label.Size - 4);
            kit.Named(label, texts => ChatPanelRules.TabLabel(tab, texts));
            tabs[i] = (rect, back, label);
        }
        var light = At(column, "Lamp", 3, 0, JobChat.LampWidth * kit.Scale, JobChat.LampHeight * kit.Scale);
        lamp = light.Owner.Add<Picture>(static picture => picture.TakesTouches = false);
        Refresh(null);
    }

    public Tab Current { get; private set; }

    public void Select(Tab tab)
    {
        Current = IsShown(tab) ? tab : Tab.All;
        for (var i = 0; i < tabs.Length; i++)
        {
            tabs[i].Back.Color = i == (int)Current ? ChatPanel.GoldColor : default;
            tabs[i].Label.Bold = i == (int)Current;
        }
    }

    /// <summary>Follows the server's switches and the player's job.</summary>
    /// <returns>Whether another tab is open now.</returns>
    public bool Refresh(Func<byte>? myJob)
    {
        var shown = 0;
        for (var i = 0; i < tabs.Length; i++)
            shown |= IsShown((Tab)i) ? 1 << i : 0;
        var before = Current;
        if (shown != shownSeen)
        {
            shownSeen = shown;
            var y = Pad;
            for (var i = 0; i < tabs.Length; i++)
            {
                tabs[i].Root.Owner.ActiveSelf = (shown & 1 << i) != 0;
                tabs[i].Root.AnchoredPosition = new(0, -y);
                y += (shown & 1 << i) != 0 ? TabStep : 0;
            }
            Select(Current);
            lampSeen = ((Tab)(-1), 0);
        }
        var light = (Current, Current == Tab.Job ? myJob?.Invoke() ?? 0 : (byte)0);
        if (light != lampSeen)
            ShowLamp(lampSeen = light);
        return Current != before;
    }

    static bool IsShown(Tab tab) => ChatPanelRules.TabShown(tab, JobChat.TabOn);

    void ShowLamp((Tab Tab, byte Job) light)
    {
        var picture = ChatPanelRules.LampOf(light.Tab, light.Job);
        lamp.Texture = ZyrUiTextures.Get(picture) ?? (light.Tab == Tab.Job ? DrawnLamp(light.Job) : null);
        lamp.IsEnabled = lamp.Texture != null;
        lamp.Rect.AnchoredPosition = new(lamp.Rect.AnchoredPosition.X, tabs[(int)light.Tab].Root.AnchoredPosition.Y - TabHeight / 2);
    }

    Texture DrawnLamp(byte job)
    {
        if (drawnLamps.TryGetValue(job, out var known))
            return known;
        // Rows from the bottom, red first.
        var pixels = JobChat.LampPixels(job).Chunk(JobChat.LampWidth).Reverse()
            .SelectMany(static row => row).SelectMany(static argb => new[] { (byte)(argb >> 16), (byte)(argb >> 8), (byte)argb, (byte)(argb >> 24) });
        return drawnLamps[job] = Texture.From($"chat_lamp_job {job}", JobChat.LampWidth, JobChat.LampHeight, [.. pixels], filter: GpuFilter.Point);
    }
}
