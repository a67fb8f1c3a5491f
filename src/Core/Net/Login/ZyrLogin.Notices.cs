using System.Diagnostics;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the gateway says between its answers: settings, and notices that explain the refusal that follows them.
public sealed partial class ZyrLogin
{
    /// <summary>How long a refusal's text counts for the login it explains.</summary>
    public const int RefusalTextMs = 10_000;
    public const string IpLimitKey = LoginErrors.IpLimitKey, IpLimitText = LoginErrors.IpLimitText;

    readonly ClientSettings.Parts settingsParts = new();
    volatile ClientSettings? settings;
    volatile ServerClientConfig? clientConfig;
    ClientIdentification.Line? identification;

    // Notices arrive on any thread; each counts once, for the connection it came on.
    Mark? refusalMark, offlineMark, passcodeMark;
    ZyrConnection? offlineGateway, askedOn;

    sealed record Mark(ZyrConnection Connection, string Text = "", byte Mode = 0)
    {
        readonly long at = Stopwatch.GetTimestamp();

        public double AgeMs => Stopwatch.GetElapsedTime(at).TotalMilliseconds;
    }

    /// <summary>The server's settings for the client, null before they arrive.</summary>
    public ClientSettings? Settings => settings;
    public ServerClientConfig? ClientConfig => clientConfig;

    /// <summary>Why the gateway refused the last login, in its own words.</summary>
    public string? LastRefusalText { get; private set; }

    /// <summary>The last login was refused because an offline stall of the account is open.</summary>
    public bool LastLoginOfflineStall { get; private set; }

    /// <summary>The mode of the passcode window that answered the last login, else -1.</summary>
    public int LastLoginPasscodeMode { get; private set; } = -1;

    /// <summary>The result of the client's identification, once.</summary>
    public bool TryTakeIdentification(out ClientIdentification.Line? line)
    {
        line = Interlocked.Exchange(ref identification, null);
        return line is not null;
    }

    public void ResetPasscode()
    {
        Interlocked.Exchange(ref passcodeMark, null);
        LastLoginPasscodeMode = -1;
    }

    /// <summary>Closes the offline stall that stands in the way; false when the gateway is gone.</summary>
    public bool EndOfflineStall() =>
        Interlocked.Exchange(ref offlineGateway, null) is { IsConnected: true } open && open.Send(OfflineStall.EndRequest());

    /// <summary>Asks the gateway to create or unlock the passcode.</summary>
    public async Task<SecondaryPasscode.Message> GatewayPasscodeAsync(Packet request)
    {
        if (request is not { Opcode: SecondaryPasscode.GatewayRequestOpcode })
            throw new ArgumentException("A 0x123D request is needed", nameof(request));
        if (Interlocked.Exchange(ref passcodeBusy, 1) != 0)
            throw new InvalidOperationException("A passcode request is already waiting");
        try
        {
            await gatewayLock.WaitAsync();
            try
            {
                if (gateway is not { IsConnected: true } open)
                    throw new ZyrLoginException("The login's gateway session is gone");
                Send(open, request);
                return await ReceivePasscode(open, window: false);
            }
            finally
            {
                gatewayLock.Release();
            }
        }
        finally
        {
            Volatile.Write(ref passcodeBusy, 0);
        }
    }

    /// <param name="window">Wait for the window message, past answers.</param>
    public async Task<SecondaryPasscode.Message> AgentPasscodeAsync(Packet request, bool window)
    {
        if (request is not { Opcode: SecondaryPasscode.AgentRequestOpcode })
            throw new ArgumentException("A 0x74E8 request is needed", nameof(request));
        return await OnAgent(open =>
        {
            Send(open, request);
            return ReceivePasscode(open, window);
        });
    }

    /// <summary>What to tell the player of a login: the gateway's own words when it sent any.</summary>
    public string DescribeLast(LoginResult? result, Func<string, string?>? text) =>
        result is { Success: false } && RefusalMessage(LastRefusalText, text) is { } said ? said : Describe(result, text);

    public static string Describe(LoginResult? result, Func<string, string?>? text = null) => LoginErrors.Gateway(result, text);

    /// <summary>The gateway sends a text or the key of one.</summary>
    static string? RefusalMessage(string? raw, Func<string, string?>? text)
    {
        if (string.IsNullOrEmpty(raw))
            return null;
        var known = LobbyText.Clean(ClientIdentification.Resolve(text, raw, ""));
        return known.Length > 0 ? known : raw;
    }

    /// <summary>Once per connection, with the first request for the server list.</summary>
    void AskSettings(ZyrConnection open)
    {
        if (askedOn == open)
            return;
        askedOn = open;
        settingsParts.Reset();
        open.Send(ClientSettings.Request());
        if (DeviceInfo.LoginRequest(DeviceInfo.Hwid) is { } device)
            open.Send(device);
        if (DeviceInfo.HwidError is not 0 and var error)
            Interlocked.Exchange(ref identification, new(Success: false, error, Whole: false));
    }

    void OnGatewayPacket(ZyrConnection open, Packet packet)
    {
        switch (packet.Opcode)
        {
            case DeviceInfo.LoginRefusalOpcode when DeviceInfo.TryReadLoginRefusal(packet, out var text):
                Interlocked.Exchange(ref refusalMark, new(open, text!));
                break;
            case ClientIdentification.Opcode:
                Interlocked.Exchange(ref identification, new(Success: true, 0, ClientIdentification.IsWhole(packet)));
                break;
            case SecondaryPasscode.Opcode when SecondaryPasscode.TryRead(packet, out var message) && message.IsWindow:
                Interlocked.Exchange(ref passcodeMark, new(open, Mode: message.Mode));
                break;
            case OfflineStall.LoginDialogOpcode when OfflineStall.IsLoginDialog(packet):
                Interlocked.Exchange(ref offlineMark, new(open));
                break;
            case ServerClientConfig.Opcode:
                clientConfig = ServerClientConfig.Read(packet) ?? clientConfig;
                break;
            default:
                if (settingsParts.Read(packet) is { } complete)
                {
                    settings = complete;
                    clientConfig = complete.ToConfig();
                }
                KeepPush(packet);
                break;
        }
    }

    void ForgetNotices()
    {
        Interlocked.Exchange(ref offlineGateway, null);
        Interlocked.Exchange(ref identification, null);
        ResetPasscode();
    }

    void ForgetLastLogin()
    {
        Interlocked.Exchange(ref refusalMark, null);
        Interlocked.Exchange(ref offlineMark, null);
        LastRefusalText = null;
        LastLoginOfflineStall = false;
        ResetPasscode();
    }

    /// <summary>After a refusal: what the gateway said shortly before it.</summary>
    void TakeNotices(ZyrConnection open)
    {
        LastRefusalText = Take(ref refusalMark, open, static age => age < RefusalTextMs) is { Text.Length: > 0 } refusal ? refusal.Text : null;
        if (Take(ref offlineMark, open, OfflineStall.HidesLoginMessage) is not null)
        {
            LastLoginOfflineStall = true;
            Interlocked.Exchange(ref offlineGateway, open);
        }
        else if (Take(ref passcodeMark, open, static age => age < SecondaryPasscode.HideLoginMessageMs) is { } window)
        {
            LastLoginPasscodeMode = window.Mode;
        }
    }

    static Mark? Take(ref Mark? slot, ZyrConnection open, Func<double, bool> isFresh) =>
        Interlocked.Exchange(ref slot, null) is { } mark && mark.Connection == open && isFresh(mark.AgeMs) ? mark : null;

    async Task<SecondaryPasscode.Message> ReceivePasscode(ZyrConnection connection, bool window)
    {
        var wait = new Wait(Timeout > TimeSpan.Zero && Timeout < PasscodeTimeout ? Timeout : PasscodeTimeout, "No answer to the passcode");
        while (true)
        {
            if (SecondaryPasscode.TryRead(await wait.Next(connection, SecondaryPasscode.Opcode), out var message)
                && (message.IsWindow || !window))
                return message;
        }
    }
}
