/*
 * Leads the client's login through the practice servers, from the list of servers to the
 * characters, and then through each refusal and trouble. Switches, given as text to
 * PracticeServers or set while it runs, decide what goes wrong. NewLogin makes a client for the
 * running gateway, so the servers have to be started first. Most tests call LoginAsync straight
 * away; those about the server list or version connect to the gateway before it.
 */
using ZyrMobile.Client;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>The client's login on the practice servers: the main road, then each side road by its switch.</summary>
public sealed class PracticeServersTests
{
    /// <summary>
    /// The server id with which all logins here ask for their shard.
    /// </summary>
    const ushort Server = 64;

    [Fact]
    public async Task AnybodyLogsInAndKeepsCharacters()
    {
        using var servers = new PracticeServers();
        using var login = NewLogin(servers);
        var shards = await login.ConnectGatewayAsync();
        Assert.Equal([(Names.Account.Server, true), (Names.Account.BusyServer, true), (Names.Account.ClosedServer, false)],
            shards.Shards.Select(shard => (shard.Name, shard.IsOperating)));
        // Bytes left over would mean that the list was not read as it was written.
        Assert.Equal(0, shards.TrailingBytes);
        Assert.Equal(Names.Account.Server, login.Settings?.GetString("SERVER_NAME", ""));

        Assert.True((await login.LoginAsync("Anybody", "anything", Server)).Success);
        Assert.Equal([Names.Account.Man, Names.Account.Woman], NamesOf(login));

        Assert.Equal(LobbyUnity.NameTakenCode, (await login.CheckNameAsync(Names.Account.Man)).ErrorCode);
        // The neighbour's name is taken as well, and small letters do not get round that.
        Assert.Equal(LobbyUnity.NameTakenCode, (await login.CheckNameAsync(Names.People.Neighbour.ToLowerInvariant())).ErrorCode);
        Assert.True((await login.CheckNameAsync("Sage")).Success);
        Assert.True((await login.CreateCharacterAsync("Sage", Names.Objects.WomanWest, 0x31, Names.Objects.Jerkin, 0, 0, Names.Objects.Bow, true)).Success);
        var made = login.Characters!.Characters[^1];
        // A bow comes with arrows.
        Assert.Equal(("Sage", Names.Objects.WomanWest, 0x31, 3), (made.Name, made.RefObjId, made.Scale, made.Equipment.Count));

        Assert.Null((await login.DeleteCharacterAsync("Sage")).ListFailure);
        // 10080 minutes are 7 days of 24 hours. The character stays in the list while they run.
        Assert.Equal((true, 10080u), (login.Characters.Characters[^1].IsDeleting, login.Characters.Characters[^1].DeleteMinutes));
        await login.RestoreCharacterAsync("Sage");

        using var later = NewLogin(servers);
        await later.ConnectGatewayAsync();
        // Other letter cases, same account: the characters made by the first login must be there.
        await later.LoginAsync("ANYBODY", "anything", Server);
        Assert.Equal(["Rowan", "Linnet", "Sage"], NamesOf(later));
        // Shows that restoring reached the account and not just the first client's list.
        Assert.False(later.Characters!.Characters[^1].IsDeleting);
    }

    /// <summary>
    /// Each row gives a switch and a part of the sentence the player must read. The number of the
    /// refusal chooses the sentence, and a block brings its own reason.
    /// </summary>
    [Theory]
    [InlineData("LoginRefusal=1", "Password entry has failed 1 out of 5 times.")]
    [InlineData("LoginRefusal=5", "The server is full, please try again later.")]
    [InlineData("Blocked", "Took apples that were not ripe")]
    public async Task RefusalsTellTheirReason(string switches, string expected)
    {
        using var servers = new PracticeServers(switches);
        using var login = NewLogin(servers);
        var result = await login.LoginAsync("a", "b", Server);
        Assert.False(result.Success);
        Assert.Contains(expected, login.DescribeLast(result, null));
    }

    /// <summary>
    /// The three refusals lie one behind the other on the way in, so each has to be switched off
    /// before the next can be met.
    /// </summary>
    [Fact]
    public async Task VersionAgentAndLobbyRefuseByCode()
    {
        using var servers = new PracticeServers("VersionRefusal=2, AgentRefusal=4, LobbyRefusal=1044");
        using var login = NewLogin(servers);
        var outdated = await Assert.ThrowsAsync<ZyrPatchException>(login.ConnectGatewayAsync);
        // The client made by NewLogin says it has version 7, so the one offered must be 8.
        Assert.Equal(8u, outdated.Result!.Update!.Version);
        servers.Switches.VersionRefusal = 0;
        Assert.Equal(4, (await Assert.ThrowsAsync<ZyrLoginException>(() => login.LoginAsync("a", "b", Server))).AgentError);
        servers.Switches.AgentRefusal = 0;
        await login.LoginAsync("a", "b", Server);
        Assert.Equal(1044, (await login.CheckNameAsync("Sage")).ErrorCode);
    }

    [Theory]
    [InlineData("ImageCode", "zlib-1bit")]
    [InlineData("JpegImageCode", "jpeg")]
    public async Task ImageCodesAreAskedUntilTheyAreRight(string switches, string format)
    {
        using var servers = new PracticeServers(switches);
        using var login = NewLogin(servers);
        // The first word is wrong and the second right. A third question would fail the test, as
        // the queue is empty by then.
        var typed = new Queue<string>(["oak", "Fern"]);
        var failures = new List<(uint, uint)>();
        var result = await login.LoginAsync("a", "b", Server, challenge =>
        {
            Assert.Equal(format, challenge.Format);
            return Task.FromResult<string?>(typed.Dequeue());
        }, (most, used) => failures.Add((most, used)));
        Assert.True(result.Success);
        // One wrong word, so one failure is told: 5 tries at most, 1 used.
        Assert.Equal([(5, 1)], failures);
    }

    /// <summary>
    /// The first login is refused because of the stall, which the client must recognise before it
    /// may end it. The same login then gets in.
    /// </summary>
    [Fact]
    public async Task ARunningStallIsEndedFirst()
    {
        using var servers = new PracticeServers("OfflineStall");
        using var login = NewLogin(servers);
        Assert.False((await login.LoginAsync("a", "b", Server)).Success);
        Assert.True(login.LastLoginOfflineStall && login.EndOfflineStall());
        Assert.True((await login.LoginAsync("a", "b", Server)).Success);
    }

    [Fact]
    public async Task PasscodesAreMadeTypedAndChanged()
    {
        using var servers = new PracticeServers("NewPasscode");
        using var login = NewLogin(servers);
        // The account has no passcode yet, so the login stops and asks for a new one.
        Assert.False((await login.LoginAsync("a", "b", Server)).Success);
        Assert.Equal(SecondaryPasscode.ModeCreate, login.LastLoginPasscodeMode);
        var (first, second) = ("111111".ToCharArray(), "222222".ToCharArray());
        await Says(SecondaryPasscode.CodeCreated, login.GatewayPasscodeAsync(SecondaryPasscode.GatewayCreate(first, 6)!));
        // A wrong code first: it must be refused without spoiling the right one after it.
        Assert.Equal(0, (await login.GatewayPasscodeAsync(SecondaryPasscode.GatewayUnlock(second, 6, false)!)).Ok);
        await Says(SecondaryPasscode.CodeUnlocked, login.GatewayPasscodeAsync(SecondaryPasscode.GatewayUnlock(first, 6, false)!));

        // Logging in again works because the passcode has been unlocked at the gateway. From here
        // on the agent is asked instead.
        Assert.True((await login.LoginAsync("a", "b", Server)).Success);
        Assert.Equal(SecondaryPasscode.ModeChangeOld, (await login.AgentPasscodeAsync(SecondaryPasscode.AgentAsk(), true)).Mode);
        // The old code goes first, then the new one, each with its length.
        await Says(SecondaryPasscode.CodeChanged, login.AgentPasscodeAsync(SecondaryPasscode.AgentChange(first, 6, second, 6, true)!, false));

        // Success needs both: Ok is 1, and the code names the step that was done.
        static async Task Says(byte code, Task<SecondaryPasscode.Message> answer) => Assert.Equal((1, code), ((await answer).Ok, (await answer).Code));
    }

    [Fact]
    public async Task FullAndMergedAccountsShowTheRest()
    {
        // Three switches at once: a full list, characters that must be renamed, and packets nobody
        // asked for.
        using var servers = new PracticeServers("ManyCharacters,Merged,Pushes");
        using var login = NewLogin(servers);
        await login.LoginAsync("a", "b", Server);
        var list = login.Characters!.Characters;
        Assert.Equal((5, 1), (list.Count, list.Count(character => character.IsDeleting)));
        Assert.Equal((1, 2), (LobbyUnity.RenameMode(list[0]), LobbyUnity.RenameMode(list[1])));
        Assert.True((await login.UnityRenameAsync(LobbyUnity.Rename(1, list[0].Name, "Sage"), 1)).Success);
        // The new name is checked in a list fetched anew, so it must have been kept by the server.
        await login.RefreshCharactersAsync();
        Assert.Equal("Sage", login.Characters.Characters[0].Name);
        // The pushes have to come out in the order they came, the notice before the list.
        Assert.True(login.TryTakePush(out var notice) && login.TryTakePush(out var relist) && notice.Opcode == 0x6902 && relist.Opcode == 0xB007);
    }

    /// <summary>
    /// All four troubles are set on the client's 0x7007, which comes during the login. 4194304
    /// bytes are 4 MiB, the largest message accepted.
    /// </summary>
    [Theory]
    [InlineData("Drop=0x7007", "the server closed the connection")]
    [InlineData("Kick=0x7007", "the server closed the connection")]
    [InlineData("Damage=0x7007", "A malformed 0x600D packet")]
    [InlineData("Oversize=0x7007", "A 0x600D message is larger than 4194304 bytes")]
    public async Task TroublesEndTheSessionWithTheirReason(string switches, string reason)
    {
        using var servers = new PracticeServers(switches);
        using var login = NewLogin(servers);
        await Assert.ThrowsAsync<ZyrConnectionException>(() => login.LoginAsync("a", "b", Server));
        // The exception ends the login, but the agent is still there to be asked for the reason.
        Assert.Contains(reason, login.Agent!.CloseReason);
        var report = new StringWriter();
        login.Agent.WriteCloseReport(report);
        Assert.Contains("0x6103 enc", report.ToString());
        // Of the four, a kick alone leaves 0xAA6A in the report, which tells it from a plain drop
        // although both give the same reason.
        Assert.Equal(switches.StartsWith("Kick"), report.ToString().Contains("0xAA6A"));
    }

    [Fact]
    public async Task FloodsArriveAndSilenceRunsOut()
    {
        using var servers = new PracticeServers("Flood=0x7007,Silence=0x6100");
        using var login = NewLogin(servers);
        // Short, since this wait is meant to run out; it is set back to 20 seconds before the
        // flood, which needs time to arrive.
        login.Timeout = TimeSpan.FromSeconds(0.3);
        await Assert.ThrowsAsync<TimeoutException>(login.ConnectGatewayAsync);
        servers.Switches.Silence = 0;
        login.Timeout = TimeSpan.FromSeconds(20);
        Assert.True((await login.LoginAsync("a", "b", Server)).Success);
        // The trace counts the packets of the agent's connection, so the flood must have been read
        // and not just survived.
        Assert.True(login.Agent!.Trace.Total > 1000);
    }

    /// <summary>
    /// The port is taken from the running gateway. Version 7 is what the version test builds on.
    /// </summary>
    internal static ZyrLogin NewLogin(PracticeServers servers) => new(new ClientInfo
    {
        Version = 7,
        GatewayPort = (ushort)servers.Gateway.Port,
        Divisions = [new() { Name = "Practice", Gateways = [PacketServer.Host] }],
    });

    /// <summary>
    /// Reads the list when it is gone through, so it shows the characters of that moment. There
    /// must have been a login that brought a list.
    /// </summary>
    static IEnumerable<string> NamesOf(ZyrLogin login) => login.Characters!.Characters.Select(character => character.Name);
}
