using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Where a lobby screen tells the player something; it goes after a while. A new message takes the place of the last.</summary>
public sealed class LobbyMessageLog
{
    public const float ShowSeconds = 15;
    public const int MaxLines = 4, MaxLineLength = 400;

    /// <summary>In desktop pixels.</summary>
    public const int MessageLineHeight = 15;

    readonly PcTextList? list;
    readonly PcText? text;
    readonly Vector4 textColor;
    readonly LobbyMessageTimer? timer;

    public LobbyMessageLog(UiRect? control)
    {
        if (control == null)
            return;
        timer = control.Owner.Get<LobbyMessageTimer>() ?? control.Owner.Add<LobbyMessageTimer>();
        timer.Expired = Clear;
        if (control.Owner.Has(out list))
        {
            (list.LineHeight, list.MaxLines, list.FollowBottom) = (MessageLineHeight, MaxLines, false);
            list.Clear();
            return;
        }
        text = LobbyControls.LabelOf(control);
        (text.Alignment, text.Text, textColor) = (Alignment.UpperLeft, "", text.Color);
    }

    /// <param name="argb">Alpha in the highest byte, blue in the lowest.</param>
    public void Add(string? message, uint argb)
    {
        if (message == null)
            return;
        Write(message, HudKit.Argb(argb));
        ZyrAudio.PlayUi(LobbySounds.Error);
    }

    /// <param name="versionCheck">It is the word on the version check, which comes without a sound.</param>
    public void Add(string? message, bool versionCheck = false)
    {
        if (message == null)
            return;
        Write(message, null);
        if (LobbySounds.MessageChimes(versionCheck))
            ZyrAudio.PlayUi(LobbySounds.Error);
    }

    /// <summary>Adds to what shows already, which the player may not have read yet.</summary>
    public void AddBelow(string? message, uint argb)
    {
        if (message == null || list?.LineText(list.LineCount - 1) == message)
            return;
        Write(message, HudKit.Argb(argb), below: true);
        ZyrAudio.PlayUi(LobbySounds.Error);
    }

    public void AddNotice(string? message)
    {
        if (message != null)
            Write(message, HudKit.Argb(LobbyUnity.NoticeArgb));
    }

    public void Clear()
    {
        list?.Clear();
        if (text != null)
            text.Text = "";
        timer?.Stop();
    }

    void Write(string message, Vector4? color, bool below = false)
    {
        if (!below)
            Clear();
        var lines = message.Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Take(MaxLines).Select(static line => line.Length > MaxLineLength ? line[..MaxLineLength] : line);
        if (list != null)
        {
            foreach (var line in lines)
                list.AddLine(line, color ?? list.DefaultColor);
            list.ScrollTo(0);
        }
        if (text != null)
            (text.Text, text.Color) = (string.Join('\n', text.Text == "" ? lines : lines.Prepend(text.Text)), color ?? textColor);
        timer?.Restart(ShowSeconds);
    }
}

/// <summary>Calls once when its time is up.</summary>
public sealed class LobbyMessageTimer : Component
{
    /// <summary>Seconds; negative while it is stopped.</summary>
    float left = -1;

    public Action? Expired { get; set; }

    public void Restart(float seconds) => left = Math.Max(seconds, 0);
    public void Stop() => left = -1;

    protected override void Update()
    {
        if (left < 0)
            return;
        left -= Clock.UnscaledDelta;
        if (left > 0)
            return;
        left = -1;
        Handlers.Run(Expired, "when its time was up");
    }

    protected override void Destroyed() => Expired = null;
}
