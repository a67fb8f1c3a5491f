/*
 * Plays a client without graphics against the practice servers, so that tests can wait for what a
 * player would notice. Enter logs in, picks the first character and waits for its unique id. From
 * then on packets pass through the plain Receive, which keeps Around up to date before handing
 * them on; the other waiting methods loop over it and drop what they don't look for. Arrives reads
 * character data straight from the connection, past that bookkeeping.
 */
using System.Diagnostics;
using KestravaSecurityApi;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Core.Files;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>A player in the practice world without a picture of it: he knows who is around him by the game's own readers.</summary>
sealed class Visitor : IDisposable
{
    /// <summary>
    /// The wait for a single packet.
    /// </summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    /// <summary>For what comes after other packets.</summary>
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(60);

    readonly ZyrLogin login;
    readonly SpawnGroupCollector collector = new();

    Visitor(ZyrLogin login, GameData data, MyCharacter me) => (this.login, Data, Me) = (login, data, me);

    public GameData Data { get; }
    public MyCharacter Me { get; }
    public uint Uid { get; private set; }
    /// <summary>
    /// Not null once Enter has logged in, and no Visitor is handed out before that.
    /// </summary>
    public ZyrConnection Agent => login.Agent!;
    public Dictionary<uint, SpawnedObject> Around { get; } = [];

    public static async Task<Visitor> Enter(PracticeServers servers, PracticeFiles practice, string user)
    {
        var login = PracticeServersTests.NewLogin(servers);
        var data = GameData.Load(practice.Files);
        await login.ConnectGatewayAsync();
        await login.LoginAsync(user, "b", 64);
        var visitor = new Visitor(login, data, await login.EnterWorldAsync(login.Characters!.Characters[0].Name, data));
        // The server is told first that loading is done, then the answer is awaited through
        // Receive, so those who appear before it already land in Around.
        visitor.Send(WorldProtocol.LoadingFinished());
        Assert.True(CelestialProtocol.TryRead(await visitor.Receive(CelestialProtocol.UniqueIdAndClock), true, out var uid, out _, out _, out _));
        visitor.Uid = uid;
        return visitor;
    }

    /// <summary>Waits until the server has noticed that everybody went.</summary>
    public static async Task AllGone(PracticeServers servers)
    {
        while (servers.Agent.Clients.Count > 0)
            await Task.Delay(5);
    }

    public void Send(Packet packet) => Agent.Send(packet);
    public void Dispose() => login.Dispose();

    /// <summary>The next packet, after its news of who came and went.</summary>
    public async Task<Packet> Receive()
    {
        var packet = await Agent.ReceiveAsync(Patience);
        // A group of spawns is spread over several packets; the collector gives it out when it is
        // whole.
        if (collector.Feed(packet) is { } group)
        {
            var (spawned, gone) = (new List<SpawnedObject>(), new List<uint>());
            SpawnReader.ReadGroup(group, Data, spawned, gone);
            // Add throws on a unique id that is already there, and leaving must remove somebody
            // known. So a server that announces someone twice, or sends off a stranger, fails the
            // test here.
            foreach (var one in spawned)
                Around.Add(one.UniqueId, one);
            foreach (var uid in gone)
                Assert.True(Around.Remove(uid));
        }
        else if (packet.Opcode == SpawnReader.SingleSpawn)
        {
            var one = SpawnReader.Read(packet, Data, single: true);
            Around.Add(one.UniqueId, one);
        }
        else if (packet.Opcode == SpawnReader.SingleDespawn)
            Assert.True(Around.Remove(packet.ReadUInt32()));
        // For a single spawn or despawn the packet has already been read from, so a caller doesn't
        // find it at its start.
        return packet;
    }

    /// <param name="about">Whom it must begin with.</param>
    public async Task<Packet> Receive(ushort opcode, uint? about = null)
    {
        for (var began = Stopwatch.GetTimestamp(); ;)
        {
            // The id is compared through GetBytes and not ReadUInt32, so the caller can still read
            // the packet from its beginning.
            if (await Receive() is var packet && packet.Opcode == opcode && (about == null || BitConverter.ToUInt32(packet.GetBytes()) == about))
                return packet;
            // Checked after each packet that didn't fit. With silence at the end, the wait can
            // last nearly 60 + 20 seconds.
            GiveUp(began, $"0x{opcode:X4}");
        }
    }

    public async Task<SpawnedObject> Meet(Func<SpawnedObject, bool> who)
    {
        for (var began = Stopwatch.GetTimestamp(); ;)
        {
            // Looks before it waits: whoever is already around is found without another packet.
            if (Around.Values.FirstOrDefault(who) is { } found)
                return found;
            await Receive();
            GiveUp(began, "whom he wanted to meet");
        }
    }

    // Life goes on around him, so packets never end.
    static void GiveUp(long began, string awaited)
    {
        if (Stopwatch.GetElapsedTime(began) > Longest)
            throw new TimeoutException($"{awaited} didn't come");
    }

    /// <summary>Goes to where the server sends him.</summary>
    /// <returns>The region.</returns>
    public async Task<ushort> Arrives()
    {
        var region = (await Receive(0x34B5)).ReadUInt16();
        // The old surroundings go before the teleport is confirmed. Later, they could wipe out new
        // arrivals, and an id met again would make Add throw.
        Around.Clear();
        Send(CombatProtocol.ConfirmTeleport());
        var block = new Packet(WorldProtocol.CharacterData, false, false, await WorldProtocol.ReceiveCharacterData(Agent, Patience));
        // The block was put together here from its parts and must be locked before it can be read.
        block.Lock();
        // The region in the new character data must agree with the one the teleport announced.
        Assert.Equal(region, CharacterDataReader.Read(block, Data, Me.Name).Position.Region);
        Send(WorldProtocol.LoadingFinished());
        return region;
    }

    /// <summary>
    /// Moves of others are passed over until one of his comes.
    /// </summary>
    public async Task<MovementUpdate> Walks(uint who) => MovementProtocol.Read(await Receive(MovementProtocol.MoveUpdate, who), myRegionIsDungeon: false);
    public async Task<MovementStop> Stops(uint who) => MovementProtocol.ReadStop(await Receive(MovementProtocol.StopUpdate, who));

    /// <param name="who">Null for a whisper.</param>
    public async Task<string> Hears(uint? who)
    {
        while (true)
        {
            // Lines that don't fit are lost, so lines from two speakers must be awaited in the
            // order in which they come.
            var line = ChatProtocol.Read(await Receive(ChatProtocol.Receive));
            if (who == null ? line.Type == ChatType.Private : line.SenderUniqueId == who)
                return line.Text;
        }
    }
}
