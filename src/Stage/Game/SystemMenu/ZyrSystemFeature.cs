namespace ZyrMobile.Stage.Game.SystemMenu;

/// <summary>The menu that leads to the options, to the title and out of the game.</summary>
public sealed partial class ZyrSystemFeature : WorldFeature
{
    public const string MenuId = "#126", HelpMenuId = "system.help";

    static ZyrSystemFeature? current;

    ZyrSystemWindow? window;

    /// <summary>Closes the menu; false when it wasn't open.</summary>
    public bool EscClose() => window?.CloseIfOpen() ?? false;

    public void Toggle()
    {
        if (window == null && World.Windows(key => World.Data?.Names?.Get(key)) is { } windows)
            window = MakeWindow(windows);
        window?.Toggle();
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.SystemMenu, EscClose));
        current = this;
        Action toggle = Toggle;
        Listen(() => World.RegisterMenu(MenuId, toggle), () => World.UnregisterMenu(MenuId, toggle));
        Listen(() => World.MoveSent += OnMoveSent, () => World.MoveSent -= OnMoveSent);
        On(LogoutProtocol.Response, OnAnswer);
        On(LogoutProtocol.CancelResponse, OnCancelAnswer);
        // Features that attach after this one hear it before the world ends; the others do what is left when they are detached.
        On(LogoutProtocol.Done, static _ => { });
        Observe(LogoutProtocol.Done, _ => OnDone());
    }

    protected override void Detached()
    {
        current = null;
        window?.Dispose();
        window = null;
        countdown.Reset();
    }
}
