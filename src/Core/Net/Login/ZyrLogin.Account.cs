using KestravaSecurityApi;

namespace ZyrMobile.Net;

// Logging an account in: at the gateway, then at the agent server that it names.
public sealed partial class ZyrLogin
{
    const int MaxHostLength = 255;

    /// <summary>
    /// Logs in and opens the agent connection. A refusal is a result, not a failure: <see cref="DescribeLast"/> tells
    /// it, and the gateway stays open for another try.
    /// </summary>
    /// <param name="askImageCode">Asks the player to type what a picture shows; without it the answer is empty.</param>
    /// <param name="imageCodeFailed">Told the most attempts and those used when the typed code was wrong.</param>
    /// <param name="loadList">Fetch the characters too.</param>
    public async Task<LoginResult> LoginAsync(
        string user, string password, ushort shardId,
        Func<ImageCodeChallenge, Task<string?>>? askImageCode = null, Action<uint, uint>? imageCodeFailed = null, bool loadList = true)
    {
        if (string.IsNullOrEmpty(user) || string.IsNullOrEmpty(password))
            throw new ArgumentException("An account and a password are needed");
        LoginResult result;
        await gatewayLock.WaitAsync();
        try
        {
            result = await LoginAtGateway(user, password, shardId, askImageCode, imageCodeFailed);
        }
        finally
        {
            gatewayLock.Release();
        }
        if (!result.Success)
            return result;
        await LoginAtAgent(result, user, password);
        if (loadList)
            await RefreshCharactersAsync();
        return result;
    }

    async Task<LoginResult> LoginAtGateway(
        string user, string password, ushort shardId, Func<ImageCodeChallenge, Task<string?>>? askImageCode, Action<uint, uint>? imageCodeFailed)
    {
        ThrowIfDisposed();
        if (gateway is { IsConnected: true } waiting)
            SkipQueued(waiting, MaxPumpedPackets);
        ForgetLastLogin();
        if (!GatewayConnected)
            await ConnectGatewayLocked();
        var open = gateway!;

        open.Send(GatewayProtocol.Login(Info.Locale, user, password, shardId));
        open.ExpectReply();
        for (var codes = 0; ;)
        {
            var packet = await ReceiveLoginStep(open);
            if (packet.Opcode == GatewayProtocol.LoginResponse)
                return EndGatewayLogin(open, GatewayProtocol.ReadLogin(packet));
            if (packet.Opcode == ImageCode.Result)
            {
                if (packet.RemainingRead() > 0 && !ImageCode.ReadResult(packet, out var limit, out var used))
                    imageCodeFailed?.Invoke(limit, used);
                continue;
            }
            if (++codes > MaxImageCodeRounds)
                throw new ZyrLoginException("Too many image codes");
            var code = askImageCode is null ? null : await askImageCode(ImageCode.Read(packet.GetBytes()));
            Send(open, ImageCode.MakeAnswer(code ?? ""));
            open.ExpectReply();
        }
    }

    /// <summary>The login's answer, an image code or the word on a typed one.</summary>
    async Task<Packet> ReceiveLoginStep(ZyrConnection open)
    {
        var wait = new Wait(Timeout, "No reply from the gateway");
        while (true)
        {
            var packet = await wait.Next(open);
            if (packet.Opcode is GatewayProtocol.LoginResponse or ImageCode.Challenge or ImageCode.Result)
                return packet;
            open.Skip(packet);
        }
    }

    LoginResult EndGatewayLogin(ZyrConnection open, LoginResult result)
    {
        // What the gateway said just before its answer tells why it refused.
        SkipQueued(open, int.MaxValue);
        if (result.Success)
        {
            open.Dispose();
            gateway = null;
        }
        else
        {
            TakeNotices(open);
        }
        return result;
    }

    async Task LoginAtAgent(LoginResult login, string user, string password)
    {
        if (login.AgentHost.Length is 0 or > MaxHostLength)
            throw new ZyrLoginException("The gateway sent no agent server");
        ThrowIfDisposed();
        agent?.Dispose();
        var connection = new ZyrConnection(ServerRegions.RouteHost(GatewayRelay, GatewayHost, login.AgentHost)!, login.AgentPort)
        {
            Skipped = KeepPush,
        };
        agentHeld = true;
        agent = connection;
        try
        {
            await OpenAsync(connection);
            var mac = DeviceMac?.Invoke() is { Length: AgentProtocol.MacLength } own ? own : AgentProtocol.GenerateDeviceMac();
            connection.Send(AgentProtocol.Auth(login.Token, user, password, Info.Locale, mac));
            var answer = await Receive(connection, AgentProtocol.AuthResponse);
            if (answer.RemainingRead() == 0)
                throw new ZyrLoginException("The agent server sent an empty answer");
            if (AgentProtocol.ReadAuth(answer, out var error) != AgentProtocol.Accepted)
                throw new ZyrLoginException($"The agent server refused the login (code {error})") { AgentError = error };
        }
        finally
        {
            agentHeld = false;
        }
    }

    static void SkipQueued(ZyrConnection connection, int most)
    {
        while (most-- > 0 && connection.TryReceive(out var packet))
            connection.Skip(packet);
    }
}
