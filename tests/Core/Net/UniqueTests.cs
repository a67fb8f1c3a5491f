/*
 * Checks how news of great monsters is read, kept, filtered and worded, along with the damage
 * board, the saved alert choices, the settings rows and the attack packet. Packets are composed
 * from small byte arrays, so a cut or overlong one is made by slicing or padding a good one. The
 * history tests go through Tell, which hands the shared book a packet and the time in seconds. A
 * refused packet must return false and leave earlier state as it was.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>Great monsters: when they came, who killed them, and of which ones the player wants to hear.</summary>
public sealed class UniqueTests
{
    const uint Tiger = 0x0102;
    const byte Ivy = 7;

    /// <summary>
    /// Tiger's id 0x0102 with its low byte first, and a name with its length in two bytes before
    /// it.
    /// </summary>
    static readonly byte[] tiger = [2, 1, 0, 0], ann = [3, 0, .. "Ann"u8];

    // Region 0x61A8, 1, 2 and -4.
    static readonly byte[] place = [0xA8, 0x61, 0, 0, 0x80, 0x3F, 0, 0, 0, 0x40, 0, 0, 0x80, 0xC0];

    /// <summary>
    /// xUnit makes a new instance for each test, so every test starts with an empty book.
    /// </summary>
    readonly UniqueHistoryBook book = new();

    [Fact]
    public void TheBookFollowsAMonstersLives()
    {
        var spawned = new List<uint>();
        book.Spawned += spawned.Add;
        Assert.True(Tell(100, [1, .. tiger]));
        Assert.True(Tell(160, [2, .. tiger, .. ann, .. place]));
        // The first byte tells the news: 1 a spawn, 2 a death with slayer and place, 3 the damage
        // rows. The rows come at 161, but the entry keeps 160, the time of death.
        Assert.True(Tell(161, [3, .. tiger, 1, .. ann, 9, 0, 0, 0, 8, 0, 0, 0, 7, 0, 0, 0, 6, 0, 0, 0]));
        var entry = Assert.Single(book.Entries);
        Assert.Equal((Tiger, true, 160.0, "Ann"), (entry.RefObjId, entry.Dead, entry.At, entry.Slayer));
        Assert.Equal((0x61A8, 1f, 2f, -4f, true), (entry.Region, entry.X, entry.Y, entry.Z, entry.HasFieldPlace));
        Assert.Equal([new DamageCounterRow("Ann", 9, 8, 7, 6)], entry.Kill);

        // What is cut short changes nothing.
        Assert.False(Tell(200, [2, .. tiger, 0, 0, .. place[..^1]]));
        Assert.False(Tell(200, [3, .. tiger, 9]));
        Assert.False(Tell(200, [3, .. tiger, 1, .. ann, 9, 0]));
        // The three packets broke off in the place, before the nine promised rows, and inside a
        // row. Slayer and rows are still those of the first death.
        Assert.Equal(("Ann", 1), (entry.Slayer, entry.Kill.Count));

        Assert.True(Tell(300, [1, .. tiger]));
        // A new life clears the damage rows and sets the time, but the last slayer stays known.
        Assert.Equal((true, 300, "Ann", 0), (entry.Alive, entry.At, entry.Slayer, entry.Kill.Count));
        Assert.Equal([Tiger, Tiger], spawned);
    }

    [Fact]
    public void AWholeListJoinsWhatIsKnown()
    {
        Tell(1, [1, Ivy, 0, 0, 0]);
        // The four bytes after the id are an age in milliseconds: 0x00015F90 is 90,000, so at 1000
        // the death lies at 910. The smallest entry, with no name, takes 25 bytes.
        byte[] dead = [.. tiger, 0x90, 0x5F, 1, 0, 2, .. ann, .. place], silent = [9, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, .. place];
        Assert.True(Tell(1000, [0, 2, 0, 0, 0, .. dead, .. silent]));
        // The list is merged, not swapped in: Ivy isn't in it and stays, which makes three.
        Assert.Equal((3, 910.0), (book.Count, book.Find(Tiger)!.At));
        var shown = new List<UniqueHistoryEntry>();
        // Monster 9 counts in the book but shows up under no tab, because its state byte is 0.
        Assert.Equal("258 7", Shown(UniqueHistoryProtocol.TabAll));
        Assert.Equal("258", Shown(UniqueHistoryProtocol.TabDead));
        Assert.Equal("7", Shown(UniqueHistoryProtocol.TabAlive));

        var version = book.Version;
        Assert.False(Tell(2000, [0, 2, 0, 0, 0, .. dead, .. silent[..^1]]));
        Assert.False(Tell(2000, [0, 65, 0, 0, 0, .. new byte[65 * 25]]));
        // The first list had a whole first entry, which would have moved Tiger to 1910, so nothing
        // is applied until the list is read to its end. The second has bytes enough for 65 entries
        // and is refused for their number.
        Assert.Equal((version, 910.0), (book.Version, book.Find(Tiger)!.At));

        string Shown(int tab)
        {
            // The same list serves each call, so Filtered must empty it before filling it.
            book.Filtered(tab, shown);
            return string.Join(' ', shown.Select(static entry => entry.RefObjId));
        }
    }

    [Fact]
    public void AFullBookStillAnnounces()
    {
        var heard = 0;
        book.Spawned += _ => heard++;
        for (byte id = 1; id <= 70; id++)
            Assert.True(Tell(id, [1, id, 0, 0, 0]));
        // The book stops at 64 entries, yet the six spawns beyond that are accepted and announced
        // too.
        Assert.Equal((64, 70), (book.Count, heard));
    }

    /// <summary>
    /// 3725 seconds are 1 hour, 2 minutes and 5 seconds, and the seconds are dropped. A null format
    /// falls back to the built-in words, and a placeholder is filled in once, so the second {0}
    /// stays. NaN and negative times count as 0, and a vast one is capped before it becomes a whole
    /// number.
    /// </summary>
    [Theory]
    [InlineData(null, 3725, "1h 2m ago")]
    [InlineData("{1} of {0} {0}", 3725, "2 of 1 {0}")]
    [InlineData("", double.NaN, "0h 0m ago")]
    [InlineData("{0}", -60, "0")]
    [InlineData("{0}", 1e300, "16666666")]
    public void TimesAreWorded(string? format, double seconds, string text) => Assert.Equal(text, UniqueHistoryProtocol.Since(format, seconds));

    [Fact]
    public void TheDamageBoardIsRead()
    {
        // The last two numbers of a row take two bytes here, but four in the history's damage
        // rows. The name byte 0xF6 is ö, so names are in a single-byte code page.
        byte[] head = [1, 1, 0, 0, 0, .. tiger, 0x88, 0x13, 0, 0], row = [.. ann, 9, 0, 0, 0, 8, 0, 0, 0, 7, 0, 6, 0], member = [2, 0, (byte)'J', 0xF6, 5, 0, 0, 0];
        var update = new DamageCounterUpdate();
        // After the top rows come my rank, my own row and the party, each list led by its count.
        Assert.True(Read([.. head, 1, .. row, 4, .. row, 1, .. member]));
        Assert.Equal((true, 1u, Tiger, 5000u, 1, 4, 1), (update.Dead, update.MonsterUid, update.RefObjId, update.ShowMs, update.RowCount, update.MyRank, update.PartyCount));
        Assert.Equal((new DamageCounterRow("Ann", 9, 8, 7, 6), update.Rows[0]), (update.Rows[0], update.MyRow));
        Assert.Equal(new DamageCounterPartyRow("Jö", 5), update.Party[0]);
        Assert.Equal((true, 5000u), (DamageCounterProtocol.Restarts(update), DamageCounterProtocol.HideAfterMs(update)));

        // A packet may end right after a row count of 0. The update object is reused, so the read
        // must also wipe the earlier rank, row and party.
        Assert.True(Read([.. head, 0]));
        Assert.Equal((0, 0, default, 0), (update.RowCount, update.MyRank, update.MyRow, update.PartyCount));
        // With rank 0 no row of mine follows, and the next byte is already the party count.
        Assert.True(Read([0, .. head[1..], 0, 0, 1, .. member]));
        Assert.Equal((1, false, 30_000u), (update.PartyCount, DamageCounterProtocol.Restarts(update), DamageCounterProtocol.HideAfterMs(update)));

        // In the fifth case 129 is the length of a name, refused although 200 bytes follow it.
        foreach (var damaged in new byte[][] { head, [.. head, 9], [.. head, 0, 0, 9], [.. head, 0, 0, 1, .. member[..^1]], [.. head, 1, 129, 0, .. new byte[200]], [.. head, 1, .. row[..^1]] })
            Assert.False(Read(damaged));

        bool Read(byte[] bytes) => DamageCounterProtocol.TryRead(Received.Of(DamageCounterProtocol.Opcode, bytes), update);
    }

    [Fact]
    public void ThePlayerChoosesOfWhomHeHears()
    {
        var filter = new UniqueAlertFilter();
        // An empty filter lets everything through; from the first chosen monster on, just the
        // chosen ones pass.
        Assert.True(filter.Passes(Ivy));
        Assert.True(filter.Set(1, true) && filter.Set(Tiger, true) && !filter.Set(1, true));
        Assert.True(filter.Passes(Tiger) && !filter.Passes(Ivy));
        byte[] file = [2, 0, 1, 0, 0, 0, 2, 1, 0, 0];
        Assert.Equal(file, filter.Save());

        // The count says five, but three whole ids and two stray bytes follow: the whole ones are
        // taken, even the double 1. Taking 1 out below removes both.
        filter.Load([5, 0, .. file[2..], 1, 0, 0, 0, 9, 9]);
        Assert.Equal([1, Tiger, 1], filter.Filter);
        Assert.True(filter.Set(1, false) && !filter.Set(1, false));
        Assert.Equal([Tiger], filter.Filter);
        // 1 and 4 make 0x0401, or 1025 ids, one more than the filter holds. Nothing is loaded, and
        // the earlier choice is gone.
        filter.Load([1, 4, .. new byte[5000]]);
        Assert.Equal([0, 0], filter.Save());
        for (uint id = 0; id <= 1100; id++)
        {
            filter.Set(id, true);
            filter.AddSeen(id);
        }
        // The full file has 2 + 4 * 1024 = 4098 bytes. Seen leaves out id 0 and keeps the first
        // 256 ids, not the latest.
        Assert.Equal((1024, 256, 1u, UniqueAlertFilter.MaxFileBytes), (filter.Filter.Count, filter.Seen.Count, filter.Seen[0], filter.Save().Length));
    }

    [Fact]
    public void ChoicesTravelToTheServerAndBack()
    {
        var (rows, changed, values) = (new List<ClientConfigProtocol.Row>(), new List<int>(), new GameSettingsValues());
        byte[] seen = [6, 0, 1, 0, 0, 0, 0], other = [1, 4, 0, 9, 0, 0, 0], unknown = [12, 0, 1, 1, 0, 0, 0], zoom = [6, 1, 1, 1, 0, 0, 0], alert = [6, 2, 2, 1, 0, 0, 0];
        // Six rows are announced, but the sixth breaks off after two bytes. The whole ones are
        // kept, except that of the unknown group 12.
        Assert.True(ClientConfigProtocol.Read(Received.Of(ClientConfigProtocol.ListOpcode, [6, 0, 0, 0, .. seen, .. unknown, .. other, .. zoom, .. alert, 6, 3]), rows));
        Assert.Equal([new(6, 0, 1, 0), new(1, 4, 0, 9), new(6, 1, 1, 1), new(6, 2, 2, 1)], rows);
        values.Apply(rows, zoomAllowed: false, changed);
        Assert.Equal((false, false, true), (values.Page(GameSettingsValues.FpsPing), values.Page(GameSettingsValues.InfiniteZoom), values.Alert(GameSettingsValues.AlertSpawned)));
        Assert.Equal([GameSettingsValues.FpsPing], changed);
        // Number 4 is neither a page nor an alert, 200 is out of range, and a value of 2 doesn't
        // count as on.
        values.Apply([new(6, 4, 1, 1), new(6, 4, 2, 1), new(6, 3, 1, 2), new(6, 200, 1, 1)], zoomAllowed: true);
        Assert.False(values.Page(4) || values.Alert(4) || values.Page(3) || values.Page(200));

        values.SetPage(GameSettingsValues.InfiniteZoom, true, zoomAllowed: true);
        // Each group is number, kind (1 page, 2 alert) and value. Zoom was switched on above, yet
        // it is saved as off while it isn't allowed.
        Assert.Equal("000100 010100 020100 030100 050100 060101 070101 080100 090100 0A0100 0B0100 000200 010200 020201 030200 050200",
            string.Join(' ', values.SaveAll(zoomAllowed: false).Select(static packet => packet.Bytes()).Select(static bytes => Convert.ToHexString(bytes.AsSpan(1, 3)))));
        Assert.Equal([6, 1, 1, 1, 0, 0, 0], values.SaveAll(zoomAllowed: true)[1].Bytes());
        Assert.Equal(((278, 50), (278, 84)), (GameSettingsValues.PagePlace(7), GameSettingsValues.AlertPlace(5)));
    }

    [Fact]
    public void AnAttackNamesBothSides()
    {
        // The caster starts at byte 7 and the target at byte 15. The first byte must tell of
        // success and the second be the expected kind: with 0 there the packet is no attack.
        byte[] begin = [1, 2, 0x30, 9, 0, 0, 0, 7, 0, 0, 0, 8, 0, 0, 0, 5, 0, 0, 0];
        Assert.True(CombatProtocol.TryReadAttack(Received.Of(CombatProtocol.SkillBegin, begin), out var caster, out var target));
        Assert.Equal((7u, 5u), (caster, target));
        Assert.False(CombatProtocol.TryReadAttack(Received.Of(CombatProtocol.SkillBegin, begin[..^1]), out _, out _));
        Assert.False(CombatProtocol.TryReadAttack(Received.Of(CombatProtocol.SkillBegin, [1, 0, .. begin[2..]]), out _, out _));
    }

    bool Tell(double now, byte[] bytes) => book.Read(Received.Of(UniqueHistoryProtocol.Opcode, bytes), now);
}
