using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>The bot's settings as the server keeps them: asked for once, and sent back a text at a time where they changed.</summary>
/// <remarks>Times are in seconds of the bot's clock.</remarks>
public sealed class MacroConfigStore
{
    public enum SaveResult : byte { Queued, Unchanged, NotReady, TooLarge }
    public enum TickEvent : byte { None, Retried, Failed }

    public const float RetrySeconds = 4, SaveSpacingSeconds = 1;
    public const int MaxTries = 3;

    readonly string?[] configs = new string?[MacroConfigProtocol.TypeCount], sent = new string?[MacroConfigProtocol.TypeCount], pending = new string?[MacroConfigProtocol.TypeCount];
    float askedAt, lastSaveAt = float.NegativeInfinity;
    int nextType;

    /// <summary>The server was asked since the last <see cref="Reset"/>.</summary>
    public bool Requested { get; private set; }

    /// <summary>It has sent everything.</summary>
    public bool Ready { get; private set; }
    public bool Failed { get; private set; }
    public int Tries { get; private set; }
    public bool HasPending => Array.Exists(pending, static text => text != null);

    /// <summary>The request, the first time.</summary>
    public Packet? Begin(float now)
    {
        if (Requested)
            return null;
        (askedAt, Requested, Tries) = (now, true, 1);
        return MacroConfigProtocol.Load();
    }

    /// <returns>True once, when everything has arrived.</returns>
    public bool OnReply(MacroConfigProtocol.ReplyKind kind, MacroConfigType type, string? json)
    {
        if (!Requested || Ready)
            return false;
        if (kind == MacroConfigProtocol.ReplyKind.Config)
            configs[(int)type] = sent[(int)type] = json ?? "";
        if (kind != MacroConfigProtocol.ReplyKind.Done)
            return false;
        (Ready, Failed) = (true, false);
        return true;
    }

    /// <summary>Asks again where no answer comes, and saves the next text.</summary>
    public TickEvent Tick(float now, Action<Packet>? send)
    {
        var happened = TickEvent.None;
        if (Requested && !Ready && !Failed && now - askedAt >= RetrySeconds)
        {
            Failed = Tries >= MaxTries;
            happened = Failed ? TickEvent.Failed : TickEvent.Retried;
            if (!Failed)
            {
                (askedAt, Tries) = (now, Tries + 1);
                send?.Invoke(MacroConfigProtocol.Load());
            }
        }
        if (Ready && now - lastSaveAt >= SaveSpacingSeconds)
            for (var i = 0; i < pending.Length; i++)
            {
                // Each kind has its turn, so that one that always changes holds nobody back.
                var type = (nextType + i) % pending.Length;
                if (pending[type] == null)
                    continue;
                SendPending(type, send);
                (lastSaveAt, nextType) = (now, (type + 1) % pending.Length);
                break;
            }
        return happened;
    }

    /// <param name="bytes">The length of the text.</param>
    public SaveResult Save(MacroConfigType type, string? json, out int bytes)
    {
        var text = MacroConfigProtocol.Sendable(json);
        bytes = MacroConfigProtocol.ByteCount(text);
        if (!Ready)
            return SaveResult.NotReady;
        if (bytes > MacroConfigProtocol.MaxBytes)
            return SaveResult.TooLarge;
        configs[(int)type] = text;
        var unchanged = text == sent[(int)type];
        pending[(int)type] = unchanged ? null : text;
        return unchanged ? SaveResult.Unchanged : SaveResult.Queued;
    }

    /// <summary>Sends everything that waits, before the player goes.</summary>
    public void FlushAll(Action<Packet>? send)
    {
        if (!Ready)
            return;
        for (var type = 0; type < pending.Length; type++)
            if (pending[type] != null)
                SendPending(type, send);
    }

    /// <summary>Forgets everything, for the next character.</summary>
    public void Reset()
    {
        Array.Clear(configs);
        Array.Clear(sent);
        Array.Clear(pending);
        (Requested, Ready, Failed, Tries) = (false, false, false, 0);
        (askedAt, lastSaveAt, nextType) = (0, float.NegativeInfinity, 0);
    }

    public string Get(MacroConfigType type) => configs[(int)type] ?? "";

    void SendPending(int type, Action<Packet>? send)
    {
        send?.Invoke(MacroConfigProtocol.Save((MacroConfigType)type, pending[type]));
        (sent[type], pending[type]) = (pending[type], null);
    }
}
