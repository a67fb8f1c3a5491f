using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Brenx;

namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>The account's second code, which is created and changed among the characters.</summary>
sealed class SelectPasscode(LobbyContext context, UiRect root, LobbyLayout layout, SelectWork work, SelectMessages messages)
{
    ZyrPasscodeWindow? window;

    public bool IsEnabled => SecondaryPasscode.Enabled(context.Login()?.Settings);
    public bool IsOpen => window.Lives();

    /// <param name="mayOpen">Whether its window may still open when the server has answered.</param>
    public async void Ask(Func<bool> mayOpen)
    {
        if (IsOpen || context.Login() is not { Agent.IsConnected: true } login)
            return;
        work.Busy = true;
        try
        {
            var answer = await login.AgentPasscodeAsync(SecondaryPasscode.AgentAsk(), window: true);
            if (!root.Owner.Gone && answer.IsWindow && mayOpen())
                Open(login, answer.Mode);
        }
        catch (TimeoutException)
        {
            Log.Warning("[ZyrMobile] passcode: the AgentServer did not answer the ask");
        }
        catch (InvalidOperationException)
        {
            // Another request of it waits.
        }
        catch (Exception failure)
        {
            if (!root.Owner.Gone)
                messages.TellFailure(failure);
        }
        if (!root.Owner.Gone)
            work.Busy = false;
    }

    void Open(ZyrLogin login, byte kind)
    {
        window?.Close();
        window = ZyrPasscodeWindow.Open(root, layout.Scale, atLogin: false, kind, context.LayoutText, () => context.Login()?.Settings,
            request => Send(login, request), messages.Tell, loginAgain: null, () => window = null);
    }

    async Task<SecondaryPasscode.Message?> Send(ZyrLogin login, Packet request)
    {
        // Whoever entered the world meanwhile would lose what that is told.
        work.Lock();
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
            if (!root.Owner.Gone)
                messages.TellFailure(failure);
            return null;
        }
        finally
        {
            if (!root.Owner.Gone)
                work.Unlock();
        }
    }
}
