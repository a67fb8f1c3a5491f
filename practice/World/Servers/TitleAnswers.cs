/*
 * Keeps a Book of titles and achievement steps for each character and answers the packets that
 * wear, delete or buy them. Welcome sends a client the whole state once; after that the handlers
 * send just what changed. Changes of the worn title go through Wear, which stores it, tells the
 * client and those around, and counts towards an achievement. Advance does that counting, for worn
 * titles as for slain wolves and boars, and hands out the title an achievement brings.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;
using Title = ZyrMobile.Net.VuveTitleProtocol.Title;

namespace ZyrMobile.Practice.Servers;

/// <summary>Keeps everybody's titles and achievements, and sells written titles.</summary>
sealed class TitleAnswers(Village village, Fights fights) : ISubject
{
    const uint Gold = 0xFFFFD24A, Price = 300;
    const ushort NotEnoughGold = 6159;
    const int LongestTitle = 12;

    /// <summary>
    /// What one character owns. Worn comes from Titles, EarnedWorn from Earned, and the two are
    /// worn independently of each other; an EarnedWorn of 0 means none.
    /// </summary>
    sealed class Book
    {
        public List<Title> Titles { get; init; } = [new(VuveTitleProtocol.LevelWritten, Gold, "Lamplighter"), new(1, 0xFF9FD0FF, ""), new(3, 0xFFFF8A6A, "")];
        public Title Worn { get; set; }

        /// <summary>How far each step has come.</summary>
        public Dictionary<uint, uint> Steps { get; init; } = [];
        public HashSet<uint> Earned { get; init; } = [TitleTables.Newcomer];
        public uint EarnedWorn { get; set; }
    }

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(VuveTitleProtocol.RequestSet, (client, who, request) =>
        {
            // A request for level 0 passes Find with an empty title, so this also takes the worn
            // one off.
            if (Find(who, request, out var title))
                Wear(client, who, title);
        });
        server.OnPlayer(VuveTitleProtocol.RequestDelete, (client, who, request) =>
        {
            // Find lets level 0 through, which names nothing that could be deleted.
            if (!Find(who, request, out var title) || title.IsNone)
                return;
            var book = BookOf(who);
            book.Titles.Remove(title);
            var gone = new Packet(VuveTitleProtocol.Deleted);
            gone.WriteUInt8(title.Level);
            if (title.IsWritten)
                gone.WriteAscii(title.Text);
            client.Send(gone);
            // A deleted title must not stay on its wearer, so wearing falls back to none.
            if (book.Worn.SameAs(title))
                Wear(client, who, default);
        });
        server.OnPlayer(VuveTitleProtocol.RequestBuy, Sell);
        server.OnPlayer(AchievementProtocol.UseTitle, (client, who, request) =>
        {
            var (book, id) = (BookOf(who), request.ReadUInt32());
            // An id of 0 takes the title off and needs no earning; any other has to be in the
            // book.
            if (id != 0 && !book.Earned.Contains(id))
                return;
            book.EarnedWorn = id;
            client.Send(Earned(AchievementProtocol.OpTitleActive, id));
            village.Tell(who, Notices.Of(NameColorProtocol.NameTag, who, [.. BitConverter.GetBytes(id), 0, 0]));
        });
        fights.Slain += (who, beast) =>
        {
            // The body picks the step: a wolf counts for step 0, a boar for step 1. A slayer
            // without a client gets no progress.
            if (village.ClientOf(who) is { } client && beast.Body is Names.Objects.Wolf or Names.Objects.Boar)
                Advance(client, who, TitleTables.Wolves, beast.Body == Names.Objects.Wolf ? 0 : 1);
        };
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var book = BookOf(who);
        var list = new Packet(VuveTitleProtocol.List);
        list.WriteUInt8(0); // whoever buys is asked first
        list.WriteUInt32(book.Titles.Count);
        foreach (var title in book.Titles)
            Write(list, title);
        client.Send(list);
        client.Send(Current(book.Worn));
        // Wear tells of a title at the moment it changes, so a newcomer has to hear here what the
        // others already wear.
        foreach (var other in village.Players().Select(static player => player.Character!))
            if (BookOf(other).Worn is { IsNone: false } worn)
                client.Send(Shown(other, worn));

        var achievements = new Packet(AchievementProtocol.Achievements);
        achievements.WriteUInt16(AchievementProtocol.OpList);
        achievements.WriteUInt32(TitleTables.Achievements.Count);
        foreach (var achievement in TitleTables.Achievements)
        {
            achievements.WriteUInt32(achievement.Id);
            // The fair is over.
            achievements.WriteUInt8Array([IsDone(book, achievement) ? (byte)1 : (byte)0, achievement == TitleTables.Fair ? (byte)0 : (byte)1]);
            achievements.WriteUInt16(achievement.Steps.Length);
            foreach (var step in achievement.Steps)
                Write(achievements, book, step);
        }
        client.Send(achievements);
        foreach (var title in book.Earned)
            client.Send(Earned(AchievementProtocol.OpOne, title, title == book.EarnedWorn));

        var marks = new Packet(VuveTitleProtocol.MonsterMarks);
        marks.WriteUInt32Array<uint>([1, Names.Objects.Wolf, TitleTables.Paw]);
        client.Send(marks);
    }

    static Book BookOf(PracticeCharacter who) => who.Notes.Of<Book>();

    /// <summary>
    /// Stores the title before telling of it. Taking one off, which comes as a default title,
    /// doesn't count for the achievement.
    /// </summary>
    void Wear(ServerClient client, PracticeCharacter who, Title title)
    {
        BookOf(who).Worn = title;
        client.Send(Current(title));
        village.Tell(who, Shown(who, title));
        if (!title.IsNone)
            Advance(client, who, TitleTables.Named, 0);
    }

    /// <summary>The title that a request names, of level 0 for none; false when he doesn't own it.</summary>
    bool Find(PracticeCharacter who, Packet request, out Title title)
    {
        // This serves as a pattern for the search: the request brings a level and, for a written
        // title, its text, but no color. The title handed out is the book's own, with its color.
        var named = new Title(request.ReadUInt8(), 0, "");
        if (named.IsWritten)
            named = named with { Text = request.ReadAscii() };
        title = BookOf(who).Titles.Find(named.SameAs);
        return named.IsNone || !title.IsNone;
    }

    void Sell(ServerClient client, PracticeCharacter who, Packet request)
    {
        // The flags say which fields follow, text before color, so the reads must keep this order.
        // Without a new text the worn title's text is used; without a new color it becomes Gold.
        var (book, flags) = (BookOf(who), request.ReadUInt8());
        var text = (flags & VuveTitleProtocol.BuyTitle) != 0 ? request.ReadAscii() : book.Worn.Text;
        var color = (flags & VuveTitleProtocol.BuyColor) != 0 ? request.ReadUInt32() : Gold;
        // Twelve letters or spaces still pass, thirteen don't; such a request is dropped without
        // an answer or a charge.
        if (text.Length is 0 or > LongestTitle || !text.All(static sign => char.IsLetter(sign) || sign == ' '))
            return;
        // Comes before the subtraction, so that gold can't fall below zero: 300 is enough and
        // leaves 0.
        if (who.Belongings.Gold < Price)
        {
            BagAnswers.Refuse(client, NotEnoughGold);
            return;
        }
        who.Belongings.Gold -= Price;
        client.Send(Notices.Gold(who));
        var title = new Title(VuveTitleProtocol.LevelWritten, BrenxTitleText.Opaque(color), text);
        // Taking out the match first keeps a title that is bought again in another color from
        // standing in the book twice.
        book.Titles.RemoveAll(title.SameAs);
        book.Titles.Add(title);
        var sold = new Packet(VuveTitleProtocol.Set);
        Write(sold, title);
        client.Send(sold);
        // The worn title is a copy from before the sale, so it is worn anew to show the new color
        // to him and the others.
        if (book.Worn.SameAs(title))
            Wear(client, who, title);
    }

    /// <summary>He has come further in a step; with the last one he has achieved it and earns its title.</summary>
    void Advance(ServerClient client, PracticeCharacter who, TitleTables.Achievement achievement, int step)
    {
        var (book, worked) = (BookOf(who), achievement.Steps[step]);
        var come = book.Steps.GetValueOrDefault(worked.Id);
        // A full step stops here. Once all steps are full, nothing gets past this line, so the
        // packet for a finished achievement goes out once.
        if (come >= worked.Count)
            return;
        // Raised before the packet is written, since Write reads the count from the book. With a
        // count of 3, a step at 2 becomes 3 and goes out as full.
        book.Steps[worked.Id] = come + 1;
        var progress = new Packet(AchievementProtocol.Achievements);
        progress.WriteUInt16(AchievementProtocol.OpQuest);
        progress.WriteUInt32(achievement.Id);
        Write(progress, book, worked);
        client.Send(progress);
        if (!IsDone(book, achievement))
            return;
        var done = new Packet(AchievementProtocol.Achievements);
        done.WriteUInt16(AchievementProtocol.OpOne);
        done.WriteUInt32(achievement.Id);
        done.WriteUInt8Array([1, 1]);
        client.Send(done);
        // Add is false for a title he already has, so it isn't announced again; a Title of 0 means
        // the achievement brings none.
        if (achievement.Title != 0 && book.Earned.Add(achievement.Title))
            client.Send(Earned(AchievementProtocol.OpOne, achievement.Title, false));
    }

    /// <summary>
    /// A step not yet begun has no entry and counts as 0.
    /// </summary>
    static bool IsDone(Book book, TitleTables.Achievement achievement) => achievement.Steps.All(step => book.Steps.GetValueOrDefault(step.Id) >= step.Count);

    static Packet Current(Title title)
    {
        var packet = new Packet(VuveTitleProtocol.Current);
        Write(packet, title);
        return packet;
    }

    static Packet Shown(PracticeCharacter who, Title title)
    {
        var packet = Notices.Of(VuveTitleProtocol.CharTitle, who, title.Level);
        packet.WriteUInt32(title.Color);
        // A title taken off is a default value whose text was never set, hence the fallback.
        // Unlike Write, this sends a text for every level.
        packet.WriteAscii(title.Text ?? "");
        return packet;
    }

    /// <summary>
    /// Without worn the last byte is left out, as for OpTitleActive; the other callers pass it.
    /// </summary>
    static Packet Earned(ushort op, uint title, bool? worn = null)
    {
        var packet = new Packet(AchievementProtocol.Titles);
        packet.WriteUInt16(op);
        packet.WriteUInt32(title);
        if (worn is { } active)
            packet.WriteUInt8(active);
        return packet;
    }

    static void Write(Packet packet, Title title)
    {
        packet.WriteUInt8(title.Level);
        packet.WriteUInt32(title.Color);
        // A title that isn't written ends after its color, so a reader has to go by the level to
        // know whether text follows.
        if (title.IsWritten)
            packet.WriteAscii(title.Text);
    }

    static void Write(Packet packet, Book book, TitleTables.Step step)
    {
        var come = book.Steps.GetValueOrDefault(step.Id);
        packet.WriteUInt32Array<uint>([step.Id, come]);
        packet.WriteUInt8(come >= step.Count);
    }
}
