/*
 * Applies the server's fortress notices to the state that FortressBook keeps in its other half:
 * fortresses, defenders and zones. Read takes the kind from the first byte and either changes
 * state bits at once or hands the reader to a method for that layout. The longer layouts are read
 * into local arrays or variables first and stored only once the reader has missed nothing, so half
 * a notice never mixes with what was known. Fields must be read or skipped in exactly the order
 * they are sent, since each read moves the reader on.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells of fortresses. A notice that was cut short changes nothing.
public sealed partial class FortressBook
{
    /// <summary>Takes a notice over; false for one that was cut short.</summary>
    public bool Read(Packet? packet, out byte kind)
    {
        var read = new KeepReader(packet);
        kind = read.U8();
        if (read.Missed)
            return false;
        switch (kind)
        {
            case List:
                ReadList(read);
                break;
            case WarBegins:
                SetBits(War);
                break;
            case WarEnds:
                EndWar();
                break;
            case Conquered:
                ReadConquest(read);
                break;
            case SealsReleased:
                // The pattern with var matches whatever comes, so it only names the number; the
                // read must stand before the test of Missed, which tells whether it succeeded.
                // Take may create the fortress, or give null when the book is full, and then
                // nothing is set.
                if (read.U32() is var released && !read.Missed)
                    Take(released)?.Heart = HeartSeconds;
                break;
            case StructureChanged:
                read.Skip(2 * sizeof(uint));
                if ((read.U32(), read.U16()) is var (zone, state) && !read.Missed)
                    SetZoneState(zone, state);
                break;
            case Applied:
                if (read.U32() is var applied && !read.Missed)
                    MyGuildWarFortress = applied;
                break;
            case ApplicationCancelled:
                MyGuildWarFortress = 0;
                break;
            case Structures:
                ReadStructures(read);
                break;
            case Defenders:
                ReadDefenders(read);
                break;
            case TaxBegins:
                SetBits(TaxPeriod);
                break;
            case TaxEnds:
                ClearBits(TaxPeriod);
                break;
            case RequestsBegin:
                SetBits(RequestPeriod);
                break;
            case RequestsEnd:
                ClearBits(RequestPeriod);
                break;
        }
        // Rises for kinds without a case too, such as TaxChanged and MyGrade, which are read
        // elsewhere; for those the result is true.
        Revision++;
        return !read.Missed;
    }

    void ReadList(KeepReader read)
    {
        // Fixed fields take 4 + 4 + 12 bytes and the two flags of Wait 1 each, 22 in all; the
        // other 6 are 2 for each of the three texts when empty.
        const int leastEntry = 28;

        var told = new (uint Id, string Owner, string Master, string Note, uint Enter, uint Heart)[read.Count(leastEntry)];
        for (var i = 0; i < told.Length && !read.Missed; i++)
        {
            var (id, owner) = (read.U32(), read.Text(MaxNameBytes));
            read.Skip(sizeof(uint));
            var (master, note) = (read.Text(MaxNameBytes), read.Text(MaxNameBytes));
            read.Skip(3 * sizeof(uint));
            told[i] = (id, owner, master, note, Wait(), Wait());
        }
        var (bits, mine) = (read.U8(), read.U32());
        if (read.Missed)
            return;

        // Owner is null for whatever the new list doesn't name, which is how OwnerCount and
        // OwnerOf tell unknown fortresses from those that nobody holds.
        foreach (var fortress in fortresses.Values)
            fortress.Owner = null;
        foreach (var (id, owner, master, note, enter, heart) in told)
            if (Take(id) is { } fortress)
                (fortress.Listed, fortress.State, fortress.Owner, fortress.Master, fortress.Note, fortress.Enter, fortress.Heart) = (true, 0, owner, master, note, enter, heart);
        (ListBits, MyGuildWarFortress) = (bits, mine);
        // Has to follow the loop: that sets State to 0 and marks the entries as Listed, and
        // SetBits passes over those that aren't.
        SetBits(bits);

        // A flag of 1 is followed by the seconds, any other by nothing: 1 and then 90 gives 90, a
        // lone 0 gives 0. The first call fills Enter, the second Heart.
        uint Wait() => read.U8() == 1 ? read.U32() : 0;
    }

    void ReadConquest(KeepReader read)
    {
        var (id, owner, master, note) = (read.U32(), read.Text(MaxNameBytes), read.Text(MaxNameBytes), read.Text(MaxNameBytes));
        read.Skip(4 * sizeof(uint));
        if (read.Missed || Take(id) is not { } fortress)
            return;
        // Only the list says which fortresses there are.
        if (fortress.Owner != null)
            fortress.Owner = owner;
        (fortress.Master, fortress.Note) = (master, note);
    }

    void ReadStructures(KeepReader read)
    {
        // Zone 4, skipped 8, state 2 and flag 1; a name follows only when the flag isn't 0.
        const int leastEntry = 15;

        read.Skip(sizeof(uint));
        var told = new (uint Zone, ushort State)[read.Count(leastEntry)];
        for (var i = 0; i < told.Length; i++)
        {
            var zone = read.U32();
            read.Skip(2 * sizeof(uint));
            told[i] = (zone, read.U16());
            if (read.U8() != 0)
                read.Text(MaxNameBytes);
        }
        if (read.Missed)
            return;
        foreach (var (zone, state) in told)
            SetZoneState(zone, state);
    }

    void ReadDefenders(KeepReader read)
    {
        read.Skip(sizeof(uint));
        var told = new uint[read.Count(sizeof(uint))];
        for (var i = 0; i < told.Length; i++)
            told[i] = read.U32();
        if (read.Missed)
            return;
        defenders.Clear();
        // The limit counts before the set merges duplicates, so a guild named twice uses up two of
        // the 255 places.
        foreach (var guild in told.Where(static guild => guild != 0).Take(MaxDefenders))
            defenders.Add(guild);
    }

    void EndWar()
    {
        ClearBits(War);
        foreach (var fortress in fortresses.Values)
            (fortress.Enter, fortress.Heart) = (0, 0);
        MyGuildWarFortress = 0;
    }

    void SetBits(byte bits)
    {
        foreach (var fortress in fortresses.Values)
            if (fortress.Listed)
                fortress.State |= bits;
    }

    /// <summary>
    /// Unlike SetBits it also reaches fortresses that aren't listed. State 5, war and tax, becomes
    /// 4 when War is cleared.
    /// </summary>
    void ClearBits(byte bits)
    {
        foreach (var fortress in fortresses.Values)
            fortress.State &= (byte)~bits;
    }
}
