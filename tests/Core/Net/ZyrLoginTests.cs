/*
 * Runs the login against practice servers in the same process: through the gateway, the agent and
 * the character lobby into the world. Tests bend the servers with Switches or replace the handler
 * of one opcode with On, then check which error comes out, how it is worded and whether sockets
 * are left. Each test has its own servers and login. Enter is the shared path, and Until polls for
 * what the servers notice later.
 */
using ZyrMobile.Client;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the login keeps, whatever becomes of its servers.</summary>
public sealed class ZyrLoginTests : IDisposable
{
    const ushort Server = 64;
    const string Password = "open sesame";

    readonly PracticeServers servers = new();
    readonly ZyrLogin login;

    /// <summary>
    /// Field initializers run before this body, so the servers already listen and NewLogin can ask
    /// for their port.
    /// </summary>
    public ZyrLoginTests() => login = NewLogin(new Division { Gateways = [PacketServer.Host] });

    public void Dispose()
    {
        // Some tests have disposed of the login themselves, so its Dispose must bear a second
        // call. It goes before the servers it is connected to.
        login.Dispose();
        servers.Dispose();
    }

    [Fact]
    public async Task ACharacterEntersTheWorld()
    {
        // The character's data can be read only if the tables know the things he wears and
        // carries, so a row is made for each.
        var data = new GameData { Items = new(), Skills = new() };
        foreach (var id in new[] { Names.Objects.Jerkin, Names.Objects.Trousers, Names.Objects.Boots, Names.Objects.Sword })
            data.Items.AddRow($"1\t{id}\tWORN\t\t\t\t\t0\t0\t3\t1\t1\t1");
        foreach (var id in new[] { Names.Objects.Potion, Names.Objects.Horn })
            data.Items.AddRow($"1\t{id}\tUSED\t\t\t\t\t0\t0\t3\t3\t1\t1");
        await login.LoginAsync("a", Password, Server);

        servers.Switches.EntryRefusal = 16396;
        // The refusal leaves the login usable: the second attempt needs no new LoginAsync.
        Assert.Equal(16396, (await Assert.ThrowsAsync<ZyrLoginException>(() => login.EnterWorldAsync(Names.Account.Man, data))).ErrorCode);
        servers.Switches.EntryRefusal = 0;
        var me = await login.EnterWorldAsync(Names.Account.Man, data);

        Assert.Equal((Names.Account.Man, Names.Objects.ManEast, Names.Regions.Village), (me.Name, me.RefObjId, me.Position.Region));
        // No trailing bytes means that the reader understood the character block to its very end.
        Assert.Equal((6, 20, 0), (me.Inventory.Count, me.Inventory[^2].Item.Stack, me.TrailingBytes));
        // From now on the world reads the agent's packets.
        const ushort push = 0x6902;
        servers.Agent.Clients[0].Send(push, 0, 3, 0, 0, 0, 0);
        // PumpLobby runs before each look. If it still took packets after the entry, the push
        // would land with the lobby and TryReceive would never see it.
        await Until(() =>
        {
            login.PumpLobby();
            return login.Agent!.TryReceive(out var packet) && packet.Opcode == push;
        });
        Assert.False(login.TryTakePush(out _));
    }

    [Fact]
    public async Task WhoHasThingsThatTheGameFilesLackIsToldSoAndNotAskedToTryAgainForEver()
    {
        // Enter passes empty tables, so the character's things are unknown. That is worded as old
        // files and counts as refused, since another attempt would meet the same tables.
        var failure = await Assert.ThrowsAsync<ZyrLoginException>(Enter);
        Assert.Equal(LoginErrors.OldFiles, LoginErrors.Plain(failure, noNetwork: false));
        Assert.Equal(ReloginOutcome.Refused, ReloginRules.OfFailure(failure, sessionLost: false));
    }

    [Fact]
    public async Task NobodyRepairsHisFilesForAServersMistake()
    {
        await login.LoginAsync("a", Password, Server);
        // The block is opened and closed properly, but nine zero bytes are no character. The
        // tables are empty here too, yet the blame must fall on the answer and not on the player's
        // files.
        servers.Agent.On(0x7001, (client, _) =>
        {
            client.Send(0xB001, 1);
            client.Send(0x34A5);
            client.Send(0x3013, new byte[9]);
            client.Send(0x34A6);
        });
        var failure = await Assert.ThrowsAsync<ZyrLoginException>(() => login.EnterWorldAsync(Names.Account.Man, new()));
        Assert.Equal(LoginErrors.BadAnswer, LoginErrors.Plain(failure, noNetwork: false));
    }

    [Fact]
    public async Task CharacterDataWithoutAnEndIsGivenUp()
    {
        await login.LoginAsync("a", Password, Server);
        servers.Agent.On(0x7001, (client, _) =>
        {
            client.Send(0xB001, 1);
            client.Send(0x34A5);
            // The closing 0x34A6 never comes. The loop runs until more than MaxCharacterData bytes
            // are sent, so the size must end the reading.
            for (var sent = 0; sent <= WorldProtocol.MaxCharacterData; sent += 32_000)
                client.Send(0x3013, new byte[32_000]);
        });
        Assert.True((await Assert.ThrowsAsync<ZyrLoginException>(() => login.EnterWorldAsync("Sage", new()))).Unreadable);
    }

    [Fact]
    public async Task CharacterDataThatDripsForEverIsGivenUpInTime()
    {
        await login.LoginAsync("a", Password, Server);
        var agent = login.Agent!;
        servers.Agent.On(0x7001, (client, _) =>
        {
            client.Send(0x34A5);
            Drip();

            // Sends a byte and books itself again, every 0.05 seconds without end. No single
            // packet is late, so the 0.5 seconds must be counted for the whole block.
            void Drip() => servers.Agent.After(TimeSpan.FromSeconds(0.05), client, () =>
            {
                client.Send(0x3013, 0);
                Drip();
            });
        });
        agent.Send(WorldProtocol.SelectCharacter("Sage"));
        await Assert.ThrowsAsync<TimeoutException>(() => WorldProtocol.ReceiveCharacterData(agent, TimeSpan.FromSeconds(0.5)).WaitAsync(TimeSpan.FromSeconds(20)));
        // Shows that packets did arrive during the wait, and that it wasn't plain silence.
        Assert.True(agent.Trace.Total > 3);
    }

    /// <summary>The requests from the first handshake to the world, at each of which the server hangs up or falls silent.</summary>
    public static TheoryData<ushort> Steps => [0x2001, 0x6100, 0x6101, 0x6102, 0x6103, 0x7007, 0x7001];

    [Theory]
    [MemberData(nameof(Steps))]
    public async Task ACutEndsInAPlainReasonAndNoSocketStays(ushort opcode)
    {
        // The server hangs up when this request comes.
        servers.Switches.Drop = opcode;
        var failure = await Assert.ThrowsAnyAsync<Exception>(Enter);
        Assert.Equal(LoginErrors.Unreachable, LoginErrors.Plain(failure, noNetwork: false));
        Assert.Equal(ReloginOutcome.NoAnswer, ReloginRules.OfFailure(failure, sessionLost: true));
        // The exception's text may end up in a log, so the password must not be in it.
        Assert.DoesNotContain(Password, failure.ToString());
        login.Dispose();
        // The servers notice closed sockets a little later, hence the polling.
        await Until(IsLeft);
    }

    [Theory]
    [MemberData(nameof(Steps))]
    public async Task ALoginThatIsGivenUpEndsAtOnce(ushort opcode)
    {
        var reached = new TaskCompletionSource();
        foreach (var server in new[] { servers.Gateway, servers.Agent })
        {
            // Replaces the answer with silence and tells the test that the request came. For
            // 0x2001 the gateway is enough, because the login meets it first and gets no further.
            if (opcode is not 0x2001 || server == servers.Gateway)
                server.On(opcode, (_, _) => reached.TrySetResult());
        }
        var entering = Enter();
        await reached.Task.WaitAsync(TimeSpan.FromMinutes(1));
        // Given up in the middle of a request: the test has waited until the server got it.
        login.Dispose();
        await Assert.ThrowsAnyAsync<Exception>(() => entering.WaitAsync(TimeSpan.FromMinutes(1)));
        // The login must end because it was disposed of, not because its patience or the minute
        // above ran out.
        Assert.IsNotType<TimeoutException>(entering.Exception!.InnerException);
        await Until(IsLeft);
        await Assert.ThrowsAsync<ObjectDisposedException>(login.ConnectGatewayAsync);
    }

    [Fact]
    public async Task TheNextGatewayIsTriedAndRelaysKeepTheirHost()
    {
        // Hosts that can't be reached and a list with nothing but blanks are different errors: the
        // first is Unreachable, the second names the list.
        using var away = NewLogin(new Division { Gateways = ["", "no such host"] });
        Assert.True((await Assert.ThrowsAsync<ZyrLoginException>(away.ConnectGatewayAsync)).Unreachable);
        using var empty = NewLogin(new Division { Gateways = [" "] });
        Assert.Equal("DIVISIONINFO.TXT lists no gateway", (await Assert.ThrowsAsync<ZyrLoginException>(empty.ConnectGatewayAsync)).Message);

        using var relayed = NewLogin(
            new() { Gateways = ["never asked"] }, new() { Gateways = ["no such host", "localhost"], Relay = true });
        // Picks the second division, so the host of the first is never asked. Within it the
        // unknown host fails and the next one is tried.
        relayed.Region = 1;
        await relayed.ConnectGatewayAsync();
        Assert.Equal(("localhost", true, true), (relayed.GatewayHost, relayed.GatewayRelay, relayed.GatewayReady));
        Assert.Equal(Names.Account.Server, relayed.DefaultShard()!.Name);
        await relayed.LoginAsync("a", Password, Server);
        // With a relay the agent is reached through the gateway's host.
        Assert.Equal("localhost", relayed.Agent!.Host);
    }

    [Fact]
    public async Task ARefusalIsToldInTheGatewaysOwnWords()
    {
        servers.Gateway.On(0x6102, (client, _) =>
        {
            // The notice brings a key with its length before it; the refusal with code 13 follows.
            client.Send(0x123C, [5, 0, .. "SORRY"u8]);
            client.Send(0xA102, 2, 13);
        });
        var refused = await login.LoginAsync("a", Password, Server);
        // The key is looked up and the markup taken out of the text. Without a lookup the bare key
        // is shown.
        Assert.Equal("Not today", login.DescribeLast(refused, key => key == "SORRY" ? "Not <font>today</font>" : null));
        Assert.Equal("SORRY", login.DescribeLast(refused, null));

        // The same login is refused again, now without a notice. The earlier one must not linger,
        // so the code is worded instead.
        servers.Gateway.On(0x6102, (client, _) => client.Send(0xA102, 2, 13));
        refused = await login.LoginAsync("a", Password, Server);
        Assert.Equal("Login failed (code 13)", login.DescribeLast(refused, null));
    }

    [Fact]
    public async Task OneLobbyRequestAtATime()
    {
        await login.LoginAsync("a", Password, Server);
        using var asked = new ManualResetEventSlim();
        // Holds back the answers until the test has seen the lobby busy and a second request
        // turned away. Without this the first could be over too soon.
        servers.Agent.On(0x7007, (client, _) =>
        {
            asked.Wait();
            client.Send(0xB007, 3, 1); // the late answer to something else
            client.Send(0xB007, 6, 1, 0, 0);
            client.Send(0xB007, 4, 2, 1);
            client.Send(0xB007, 4, 2, 16, 4);
        });
        var check = login.CheckNameAsync("Sage");
        Assert.True(login.LobbyBusy);
        Assert.Equal("A character action is already waiting",
            (await Assert.ThrowsAsync<InvalidOperationException>(() => login.CheckNameAsync("Sage"))).Message);
        asked.Set();
        Assert.Equal(0, (await check).ErrorCode);
        Assert.True(login.TryTakePush(out var push) && !login.LobbyBusy);
        Assert.Equal(0xB007, push.Opcode);
        // The first byte names the action. The 6 that nobody asked for is kept as a push, while
        // the late answer to 3 is dropped, or it would come out first.
        Assert.Equal([6, 1, 0, 0], push.Bytes);

        servers.Agent.On(0x7007, (client, _) => client.Send(0xB007, [2, 1, 1, .. new byte[297]]));
        var unreadable = await Assert.ThrowsAsync<ZyrLoginException>(login.RefreshCharactersAsync);
        Assert.True(unreadable.Unreadable);
        // The answer has 3 + 297 = 300 bytes; the message leaves out 44 of them, 300 - 256.
        Assert.EndsWith("(+44)", unreadable.Message);
    }

    [Fact]
    public async Task SecretsStayOutOfReports()
    {
        await login.LoginAsync("a", Password, Server);
        var code = "271828".ToCharArray();
        await login.AgentPasscodeAsync(SecondaryPasscode.AgentChange(code, 6, code, 6, false)!, window: false);
        login.Dispose();
        var report = new StringWriter();
        login.Agent!.WriteCloseReport(report);
        var text = report.ToString();
        // The passcode request itself is in the report, so the checks below don't pass merely
        // because nothing was written.
        Assert.Contains("0x74E8", text);
        foreach (var secret in new[] { Password, "271828" })
        {
            // The report may show packets as hex with spaces between the bytes, so the secrets are
            // also sought as hex, with the spaces taken out.
            var hex = Convert.ToHexString(System.Text.Encoding.ASCII.GetBytes(secret));
            Assert.DoesNotContain(hex, text.Replace(" ", ""), StringComparison.OrdinalIgnoreCase);
            Assert.DoesNotContain(secret, text);
        }
    }

    ZyrLogin NewLogin(params Division[] divisions) => new(new ClientInfo
    {
        GatewayPort = (ushort)servers.Gateway.Port,
        Divisions = [.. divisions],
    });

    /// <summary>
    /// The tables are empty, so even with willing servers this ends in an exception once the
    /// character data is read. Tests that expect a failure at an earlier step use it as the whole
    /// way in.
    /// </summary>
    async Task Enter()
    {
        await login.LoginAsync("a", Password, Server);
        await login.EnterWorldAsync(Names.Account.Man, new GameData());
    }

    /// <summary>
    /// Counts what the servers still hold, so it turns true once they have noticed the closing.
    /// </summary>
    bool IsLeft() => servers.Gateway.Clients.Count + servers.Agent.Clients.Count == 0;

    static async Task Until(Func<bool> happened)
    {
        // Looks up to 201 times with 25 milliseconds between, so it gives up after about 5
        // seconds.
        for (var left = 200; !happened(); left--)
        {
            Assert.True(left > 0, "It never happened");
            await Task.Delay(25);
        }
    }
}
