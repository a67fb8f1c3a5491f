/*
 * Holds the account lock's state as the server last sent it and shows its window to match. A state
 * packet goes to OnState, which reads it into the shared state field, opens or closes the window
 * where the change calls for it, and then calls Changed on it. Attached registers one open action
 * in two menus; Detached drops the window and returns the state to its default.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>Locks the account with a password of its own, so that nobody else can trade its things away.</summary>
public sealed class ZyrAccountLockFeature : WorldFeature
{
    public const string MenuId = "brenx.accountlock";

    readonly SendThrottle requests = new(AccountLockProtocol.RequestGapSeconds);
    AccountLockProtocol.State state = AccountLockProtocol.State.Default;
    AccountLockWindow? window;

    public AccountLockProtocol.State State => state;

    public void Open()
    {
        // While the lock is forced this only opens, because Toggle could hide a window that is
        // already up.
        if (state.Forced)
            Window()?.Open();
        else
            Window()?.Toggle();
    }

    /// <returns>False when nothing went out: too soon after the last time, or there is no connection.</returns>
    public bool TrySend(Packet? packet) => packet != null && requests.May(Clock.Real) && World.TrySend(packet);

    public void ShowError(string text) => World.SystemLine(text, ExpMessages.TypeAlways);

    protected override void Attached()
    {
        On(AccountLockProtocol.StateOpcode, OnState);
        Action open = Open;
        Listen(() => World.RegisterMenu(MenuId, open), () => World.UnregisterMenu(MenuId, open));
        Keep(BrenxMenu.Register(BrenxMenu.AccountLock, open, () => state.Known));
    }

    protected override void Detached()
    {
        window?.Dispose();
        (window, state) = (null, AccountLockProtocol.State.Default);
    }

    AccountLockWindow? Window() => window ??= World.Windows() is { } context ? new(context, this) : null;

    void OnState(Packet packet)
    {
        switch (AccountLockProtocol.Read(packet, ref state, out var wasForced))
        {
            // Returns before Changed, so a packet that does not read leaves the window as it was
            // drawn.
            case AccountLockProtocol.Change.None:
                Log.Warning($"[ZyrMobile] account lock: a 0x{AccountLockProtocol.StateOpcode:X4} that does not read");
                return;
            case AccountLockProtocol.Change.Forced when Window() is { IsOpen: false } closed:
                closed.Open();
                break;
            default:
                // Takes the field and not Window(), so that closing never builds a window.
                if (wasForced)
                    window?.Close();
                break;
        }
        window?.Changed();
    }
}
