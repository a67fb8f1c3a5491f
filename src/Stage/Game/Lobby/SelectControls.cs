using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The controls of the characters' screen: how they come and go, and what dims behind an open box.</summary>
sealed class SelectControls(LobbyContext context, PcWindow window, LobbyLayout layout, string layoutFile)
{
    readonly HashSet<int> openBoxes = [];
    Graphic? shade;

    /// <summary>The screen has been left.</summary>
    public bool IsGone => window.Root.Owner.Gone;

    public UiRect? this[int id] => window.ById.GetValueOrDefault(id);
    public Vector2 SizeOf(int id) => LobbyLayout.SizeOf(this[id]);

    /// <summary>The part of the layout that fills a control; null where that is missing.</summary>
    public PcWindow? Section(int id, string section) => this[id] is not { } control ? null
        : PcLayoutBuilder.Build(control, context.Registry, layoutFile, section, context.LayoutText, layout.Scale, ground: false);

    public void Fade(int id, float alpha, float seconds = LobbyFader.UsualSeconds)
    {
        // What shows already doesn't blink, and a button that comes and goes does so smoothly.
        if (LobbyFader.Of(this[id]) is not { } fader)
            return;
        // Layouts hide some from the beginning.
        if (alpha > 0 && !fader.Owner.ActiveSelf)
            fader.FadeFromTo(0, alpha, seconds, 0);
        else if (fader.Fading || fader.Alpha != alpha)
            fader.FadeTo(alpha, seconds);
    }

    public void Set(int id, float alpha) => LobbyFader.Of(this[id])?.Set(alpha);
    public void Click(int id, Action action) => window.ButtonById(id)?.Clicked += action;
    public void Allow(int id, bool free) => window.ButtonById(id)?.Interactable = free;

    public void SetText(int id, string text)
    {
        if (window.ButtonById(id) is { } button)
            ZyrUi.SetLabel(button, text);
    }

    public void MakeShade()
    {
        if (this[SelectIds.Dim] is { } dim)
            shade = LobbyControls.Black(dim, 1);
    }

    /// <summary>Shows or hides a box that asks something: the scene darkens behind it and takes no taps.</summary>
    public void ShowBox(int id, bool on)
    {
        var wasOpen = openBoxes.Contains(id);
        if (on)
            openBoxes.Add(id);
        else
            openBoxes.Remove(id);
        Fade(id, on ? 1 : 0);
        if (LobbySounds.PopupSound(wasOpen, on) is { } sound)
            ZyrAudio.PlayUi(sound);
        LobbyFader.Of(this[SelectIds.Dim])?.FadeTo(on ? LobbyFader.Shade : 0, LobbyFader.UsualSeconds);
        shade?.TakesTouches = IsAnyBoxOpen;
    }

    public bool IsAnyBoxOpen => openBoxes.Count > 0;
}
