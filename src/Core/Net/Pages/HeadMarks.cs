namespace ZyrMobile.Net;

/// <summary>
/// The one mark that each player has over his head: his cape in free fights, his guild's war, or that he helps others.
/// It is looked after in sweeps over all players; what one finds out shows in the next.
/// </summary>
public sealed class HeadMarks
{
    const byte ShownBits = FreePvpProtocol.MarkBitGuildWar | FreePvpProtocol.MarkBitCape;

    readonly Dictionary<uint, Player> players = [];
    readonly List<uint> gone = [];
    int sweep;

    /// <summary>How many are known.</summary>
    public int Count => players.Count;

    public void Begin() => sweep++;

    /// <summary>Looks at a player, between <see cref="Begin"/> and <see cref="End"/>.</summary>
    /// <param name="marks">The bits that he came with.</param>
    /// <param name="cape">His team in free fights, 0 and 255 for none.</param>
    /// <param name="teamAsked">He waits for the server to let him into a team.</param>
    /// <returns>The mark to put now, 0 for none; null when what he has stays.</returns>
    public uint? Look(uint uid, byte marks, byte cape, bool hasJob, bool guildAtWar, bool teamAsked, bool fortressWarHere)
    {
        var player = Of(uid, marks);
        player.Sweep = sweep;
        uint? put = null;
        if (PlayerMarkByte.SweepRuns(player.Bits, cape, teamAsked))
        {
            if (player.Bits != player.Shown)
            {
                player.Shown = player.Bits;
                var mark = FreePvpProtocol.MarkOfBits(player.Bits, cape, teamAsked, out var act);
                put = act ? mark : null;
            }
            player.Bits = FreePvpProtocol.NextMarkBits(player.Bits, cape, guildAtWar, !hasJob, fortressWarHere);
        }
        players[uid] = player;
        return put;
    }

    /// <summary>Forgets whom nobody looked at.</summary>
    public void End()
    {
        foreach (var (uid, player) in players)
            if (player.Sweep != sweep)
                gone.Add(uid);
        foreach (var uid in gone)
            players.Remove(uid);
        gone.Clear();
    }

    /// <summary>The server says of another player what he shows now.</summary>
    /// <param name="known">The bits that he came with.</param>
    /// <returns>Whether he shows now, or no longer, that he is a beginner.</returns>
    public bool Tell(uint uid, byte known, byte marks)
    {
        var player = Of(uid, known);
        var before = player.Bits;
        player.Told = (byte)(marks & PlayerMarkByte.PacketBits);
        player.Bits = PlayerMarkByte.Apply(before, marks);
        players[uid] = player;
        return ((before ^ player.Bits) & PlayerMarkByte.Beginner) != 0;
    }

    /// <summary>Something else took the player's mark away: the next sweep puts his own again.</summary>
    public void PutAgain(uint uid)
    {
        if (players.TryGetValue(uid, out var player))
            players[uid] = player with { Shown = 0 };
    }

    /// <summary>Somebody came into sight: whatever he showed before, nothing is over his head yet.</summary>
    public void Forget(uint uid) => players.Remove(uid);

    /// <summary>A player's bits now.</summary>
    public byte Bits(uint uid, byte known) => players.TryGetValue(uid, out var player) ? player.Bits : known;

    Player Of(uint uid, byte known)
    {
        if (!players.TryGetValue(uid, out var player))
            return new() { Bits = known, Sweep = sweep };
        player.Bits = (byte)(player.Bits & ShownBits | PlayerMarkByte.Apply(known, player.Told ?? known) & ~ShownBits);
        return player;
    }

    record struct Player(byte Bits, byte Shown, byte? Told, int Sweep);
}
