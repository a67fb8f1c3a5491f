using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Opens the option window, and applies the options when the world is entered.</summary>
public sealed partial class ZyrOptionFeature : WorldFeature
{
    public const string MenuId = "system.option";

    static ZyrOptionFeature? current;

    OptionWindow? window;
    ZyrOptionRuntime? runtime;
    bool hasFailed;

    /// <summary>The player's own mark byte, when the pages know a newer one than the character's data.</summary>
    public Func<byte>? MyMarkByte { get; set; }

    public bool MyBeginnerMark => (MarkByte & PlayerMarkByte.Beginner) != 0;
    public bool BeginnerByLevel => World.Me is not { } me || Math.Max(me.Level, me.MaxLevel) < PlayerMarkByte.ExperiencedLevel;

    byte MarkByte
    {
        get
        {
            try
            {
                if (MyMarkByte != null)
                    return MyMarkByte();
            }
            catch (Exception failure)
            {
                Log.Error("[ZyrMobile] my marks", failure);
            }
            return (byte)((World.Me?.AutoInvestExp ?? 0) & PlayerMarkByte.PacketBits);
        }
    }

    /// <summary>Opens or closes the window; false without a world.</summary>
    public static bool ToggleCurrent()
    {
        current?.Toggle();
        return current != null;
    }

    public void Toggle()
    {
        if (!hasFailed && World.HudRoot is { } root && World.Ui is { } layouts)
        {
            window ??= new(new() { Root = root, Layouts = layouts, Text = key => Text(key, ""), Scale = World.HudScale, Data = World.Data }, this);
            var opens = !window.IsOpen;
            window.Toggle();
            if (window.IsOpen == opens)
                return;
            hasFailed = true;
        }
        World.Notice(Text("UIIT_CTL_OPTION", "Option") + ": the window cannot be shown");
    }

    public override void Tick(float deltaTime)
    {
        window?.TakeKey();
        runtime?.Bind(Cameras.Main, World.Player, World.HudScale);
    }

    /// <summary>A text of the game without its markup.</summary>
    internal string Text(string key, string missing) => LobbyText.Clean(World.Data?.Names?.Get(key)) is { Length: > 0 } text ? text : missing;

    internal void ShowLanguageChanged() => World.NoteBox("The language will change after you restart the game.");

    internal void ShowNotSaved() => World.NoteBox("The options could not be saved. They hold until you close the game.\nIs the disk full?");

    internal void RequestBeginnerMark(bool on)
    {
        if (World.Me != null && PlayerMarkByte.BeginnerRequest(MarkByte, on) is { } request)
            World.Send(request);
    }

    protected override void Attached()
    {
        current = this;
        Action open = Toggle;
        Listen(() => World.RegisterMenu(MenuId, open), () => World.UnregisterMenu(MenuId, open));
        var drawn = runtime = new SceneObject("Option runtime").Add<ZyrOptionRuntime>();
        Listen(() => World.Spawned += drawn.OnSpawned, () => World.Spawned -= drawn.OnSpawned);
        Listen(() => World.Despawned += drawn.OnDespawned, () => World.Despawned -= drawn.OnDespawned);
        drawn.Bind(Cameras.Main, World.Player, World.HudScale);
        ZyrOptions.Apply();
    }

    protected override void Detached()
    {
        current = null;
        window?.Dispose();
        runtime?.Owner.Destroy();
        (window, runtime, hasFailed) = (null, null, false);
    }
}
