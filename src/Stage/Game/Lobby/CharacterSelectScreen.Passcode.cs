/*
 * Asks the AgentServer about the account's passcode and shows the window its answer calls for.
 * AskPasscode sends the ask and hands the answer's mode to OpenPasscode, whose window sends its
 * own requests back through SendPasscode. The window is kept in a field that its closing action
 * sets to null, and while it lives no second ask is sent.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.Game.Lobby;

// The account's second code, which is created and changed here.
public sealed partial class CharacterSelectScreen
{
    ZyrPasscodeWindow? passcode;

    bool PasscodeEnabled => SecondaryPasscode.Enabled(Login?.Settings);

    async void AskPasscode()
    {
        if (passcode.Lives() || Login is not { Agent.IsConnected: true } login)
            return;
        SetBusy(true);
        try
        {
            var answer = await login.AgentPasscodeAsync(SecondaryPasscode.AgentAsk(), window: true);
            // The screen may be gone, or the player elsewhere on it, by the time the answer comes,
            // so both are tested after the wait.
            if (!Gone && answer.IsWindow && mode == Mode.Overview)
                OpenPasscode(login, answer.Mode);
        }
        catch (TimeoutException late)
        {
            Log.Warning("[ZyrMobile] passcode: the AgentServer did not answer the ask");
            if (!Gone)
                Tell(LoginErrors.Plain(late, ZyrGame.NoNetwork));
        }
        catch (InvalidOperationException)
        {
            // Another request of it waits.
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
        }
        if (!Gone)
            SetBusy(false);
    }

    void OpenPasscode(ZyrLogin login, byte kind)
    {
        passcode?.Close();
        passcode = ZyrPasscodeWindow.Open(root, layout.Scale, atLogin: false, kind, context.LayoutText, () => Login?.Settings,
            request => SendPasscode(login, request), log.Add, loginAgain: null, () => passcode = null);
    }

    /// <summary>
    /// Gives null when no answer could be had; a failure is shown here, so the window's caller gets
    /// no exception.
    /// </summary>
    async Task<SecondaryPasscode.Message?> SendPasscode(ZyrLogin login, Packet request)
    {
        try
        {
            return await login.AgentPasscodeAsync(request, window: false);
        }
        catch (InvalidOperationException)
        {
            return null; // Another request of it waits.
        }
        catch (Exception failure)
        {
            if (!Gone)
                ShowFailure(failure);
            return null;
        }
    }
}
