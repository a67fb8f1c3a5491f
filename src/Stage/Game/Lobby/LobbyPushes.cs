namespace ZyrMobile.Stage.Game.Lobby;

/// <summary>Hands on what the server sends into the lobby unasked; each lobby screen asks once a frame.</summary>
public static class LobbyPushes
{
    public const int PerFrame = 8;

    /// <param name="pump">Look for new packets first; not while a request of the screen waits for its answer.</param>
    /// <param name="other">Gets every push but notices of the service.</param>
    public static void Poll(LobbyContext? context, LobbyMessageLog? log, bool pump, Action<LobbyPush>? other)
    {
        if (context?.Login() is not { } login)
            return;
        try
        {
            if (pump)
                login.PumpLobby();
            for (var taken = 0; taken < PerFrame && login.TryTakePush(out var push); taken++)
                Handle(context, log, push, other);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] lobby: a push could not be handled", failure);
        }
    }

    public static void Handle(LobbyContext? context, LobbyMessageLog? log, LobbyPush push, Action<LobbyPush>? other)
    {
        if (push.Opcode != LobbyUnity.BillingNotice)
            other?.Invoke(push);
        else if (log != null && LobbyUnity.TryReadNotice(push.ToPacket(), out var notice))
            log.AddNotice(LobbyUnity.NoticeText(notice, context == null ? null : context.LayoutText));
    }
}
