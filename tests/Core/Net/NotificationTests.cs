/*
 * Covers notices whose wording, colour or place comes from the server or its files, together with
 * a few small helpers for event messages, pickup pictures and item links. Most tests write a
 * message byte by byte, read it, and then ask for the text separately, because wording needs
 * lookups that the reader does not have. Strings in these messages have a two-byte length before
 * them. Truncated messages and missing texts are tried beside the good ones.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Notices that the server words itself.</summary>
public sealed class NotificationTests
{
    /// <summary>
    /// The length 16 is written by hand and must match the sender's name. The text's own length
    /// therefore starts at index 19, which the slice in the first test relies on.
    /// </summary>
    static readonly byte[] head = [6, 16, 0, .. Encoding.ASCII.GetBytes(TextNotification.Sender), 2, 0, (byte)'H', (byte)'i'];

    [Fact]
    public void TellsWhereItShows()
    {
        // The extras are alert, chat box, system box, a colour flag and four colour bytes. The
        // colour comes out opaque: 0x0000FF00 becomes 0xFF00FF00.
        Assert.Equal(new("Hi", TextNotification.Alert.Indigo, 6, true, 0xFF00FF00), Read(4, 6, 1, 1, 0, 0xFF, 0, 0));
        Assert.Equal(new("Hi", TextNotification.Alert.None, 0, false, null), Read(7, 0, 0, 1, 99, 0, 0, 0));
        // Leaving the extras out altogether is valid and gives the defaults.
        Assert.Equal(new("Hi", TextNotification.Alert.None, 0, false, null), Read());
        // Another sender's name makes this ordinary chat, although the rest of the message is the
        // same.
        Assert.False(TextNotification.TryRead(Received.Of(ChatProtocol.Receive, [6, 1, 0, (byte)'A', .. head[19..]]), out _));
        Assert.False(TextNotification.TryRead(Received.Of(ChatProtocol.Receive, head[..^1]), out _));

        static TextNotification.Notice Read(params byte[] extras)
        {
            Assert.True(TextNotification.TryRead(Received.Of(ChatProtocol.Receive, [.. head, .. extras]), out var notice));
            return notice;
        }
    }

    [Fact]
    public void NamesItems()
    {
        var items = new RefObjectTable();
        var data = new GameData { Items = items };
        // The item table is empty, so both links become "?". The last one has no closing brace and
        // stays as typed.
        Assert.Equal("a ? and a ?, {ITEM:5", TextNotification.ShownText("a {ITEM:7} and a {ITEM:8:0A0B}, {ITEM:5", data, out var linked));
        Assert.Null(linked);
        Assert.Equal(TextNotification.MaxTextLength, TextNotification.ShownText(new('x', 1500), data, out _).Length);
    }

    /// <summary>
    /// Automatic and numbered places cannot be mixed in one pattern. In "{:*^7}" five stars
    /// surround "ab", with the odd one on the right, and in "{:&gt;5.1}" the precision cuts "SN" to
    /// "S" before padding to five.
    /// </summary>
    [Theory]
    [InlineData("{}-{}", "ab-SN", null)]
    [InlineData("{1}{0}", "SNab", null)]
    [InlineData("{{{}}}", "{ab}", null)]
    [InlineData("{:*^7}|{:>5.1}|{:<}", "**ab***|    S|", "argument not found")]
    [InlineData("{0:*^7}|{1:>5.1}", "**ab***|    S", null)]
    [InlineData("{}{1}", "", "cannot switch from automatic to manual argument indexing")]
    [InlineData("{0}{}", "", "cannot switch from manual to automatic argument indexing")]
    [InlineData("{2}", "", "argument not found")]
    [InlineData("{x}", "", "invalid format string")]
    [InlineData("{", "", "invalid format string")]
    [InlineData("}", "", "unmatched '}' in format string")]
    [InlineData("{:5x}", "", "invalid format specifier")]
    [InlineData("{:99999}", "", "invalid format specifier")]
    public void FillsBraces(string pattern, string filled, string? wrong)
    {
        Assert.Equal(wrong == null, CodeNotification.TryFormat(pattern, ["ab", "SN"], out var text, out var error));
        // An error leaves the text empty, even when earlier places had already been filled.
        Assert.Equal((wrong == null ? filled : "", wrong), (text, error));
    }

    [Fact]
    public void CodesBecomeTexts()
    {
        Assert.True(CodeNotification.TryRead(Received.Of(CodeNotification.Opcode, [1, 0, (byte)'C', 2, 6, 1, 99, 0, 0, 0, 1, 4, 0, .. "SN_A"u8]), out var notice));
        Assert.Equal(("C", 2, 6, true, 99u), (notice.Code, notice.AlertType, notice.ChatBoxType, notice.SystemBox, notice.Color));
        // Arguments are looked up like the code itself: "SN_A" becomes "Ann" before it fills the
        // braces.
        Assert.Equal("met Ann", CodeNotification.Text(notice, static key => key == "C" ? "met {}" : "Ann", out _));
        Assert.Null(CodeNotification.Text(notice, static _ => null, out _));
        // One argument of four letters is announced and none follow.
        Assert.False(CodeNotification.TryRead(Received.Of(CodeNotification.Opcode, 1, 0, (byte)'C', 2, 6, 1, 99, 0, 0, 0, 1, 4, 0), out _));
        Assert.True(CodeNotification.Silenced("MONSTER_IGNORE_DEFENSE_NOTIFICATION", showIgnore: false, showCritical: true));
        Assert.False(CodeNotification.Silenced("MONSTER_CRITICAL_DAMAGE_NOTIFICATION", showIgnore: false, showCritical: true));
    }

    [Fact]
    public void TheServersFilesWordRareMonsters()
    {
        var characters = new RefObjectTable();
        characters.AddRow("1\t7\tMOB_KING\t\t\t\t\t0\t1\t1\t2\t1\t2");
        static string Text(string key, string english) => string.Join('\t', "1", key, "0", "", "", "0", "", "", english);
        var data = new GameData { Characters = characters, Names = TextTable.Parse(TextFiles.Quest, [Text("COMES", "The king comes"), Text("DIES", "%s beat him")]) };
        // The columns are monster, event, text key, alert, chat box, system box and colour, and
        // the later ones may be missing. The "xxx" row serves monsters that have no row of their
        // own for the event.
        var table = UniqueNotifications.Parse("// comment\tkill\tDIES\r\nxxx\tDeath\tDIES\t2\t0\t1\t255\r\nMOB_KING\tappear\tCOMES\t3\nMOB_KING\tkill\tNO_TEXT"u8.ToArray());

        Assert.True(table.Read(Notice(5), data, out var notice));
        Assert.Equal(new("The king comes", TextNotification.Alert.Blue, 0, false, null), notice);
        Assert.False(table.Read(Notice(6, 1, 0, 65), data, out _)); // its own row has no text: the game words it
        // With only the general row left, the same kill is now worded from it, and the killer's
        // name fills "%s".
        table = UniqueNotifications.Parse("xxx\tDeath\tDIES\t2\t0\t1\t255"u8.ToArray());
        Assert.True(table.Read(Notice(6, 1, 0, 65), data, out notice));
        Assert.Equal(new("A beat him", TextNotification.Alert.Green, 0, true, 0xFF0000FF), notice);
        // A name cut short counts as handled but gives no notice, so a true result does not
        // promise one.
        Assert.True(table.Read(Notice(6, 9, 0, 65), data, out notice) && notice == null);
        Assert.False(table.Read(Notice(5), data, out _));

        // The kind and 12 form the number 3077 or 3078, followed by the monster's id 7.
        static KestravaSecurityApi.Packet Notice(byte kind, params byte[] rest) => Received.Of(NoticeProtocol.UniqueNotify, [kind, 12, 7, 0, 0, 0, .. rest]);
    }

    [Fact]
    public void SuccessAtAlchemyIsTold()
    {
        // The fields are name, plus, alert, chat box, system box and colour, then the item record.
        // The system box is 2 here and must read as false.
        byte[] raised = [3, 0, .. "Ann"u8, 7, 2, 6, 2, 1, 2, 3, 0, 42, 43];
        Assert.True(AlchemyPlusNotice.TryRead(Received.Of(AlchemyPlusNotice.Opcode, raised), out var notice));
        Assert.Equal(("Ann", 7, 2, 6, false, 0x030201u), (notice.Name, notice.Plus, notice.AlertType, notice.ChatBoxType, notice.SystemBox, notice.Color));
        Assert.Equal([42, 43], notice.Record);
        Assert.Equal("[Ann] has succeeded in augmenting [Sword]'s [7] level.", AlchemyPlusNotice.Text(notice, "Sword", static key => key));
        // Dropping the last two bytes removes the whole record, which is required.
        Assert.False(AlchemyPlusNotice.TryRead(Received.Of(AlchemyPlusNotice.Opcode, raised[..^2]), out _));
        // The other bound: a record of 513 bytes is too long.
        Assert.False(AlchemyPlusNotice.TryRead(Received.Of(AlchemyPlusNotice.Opcode, [.. raised, .. new byte[511]]), out _));
    }

    [Fact]
    public void SealedFindsAreTold()
    {
        var (characters, items) = (new RefObjectTable(), new RefObjectTable());
        characters.AddRow("1\t7\tMOB_KING\t\t\tSN_KING\t\t0\t1\t1\t2\t1\t2");
        items.AddRow("1\t8\tITEM_SWORD\t\t\tSN_SWORD\t\t0\t0\t3\t1\t6\t2");
        // Class 5 selects PARAM_RARE_SECOND, which the lookup below words as "Moon".
        items.Get(8)!.Item = new() { ItemClass = 5, ReqLevels = [12] };
        var data = new GameData { Characters = characters, Items = items };
        Assert.Equal(new(SoxFoundNotice.Result.Notice, "", "[Ann] has found a Lv[12] [Moon] SN_SWORD from King.", 2, 6, true, 0x030201), Handle(8, 7, 2, 6, 1, 1, 2, 3, 0));
        Assert.Equal(new(SoxFoundNotice.Result.ItemError, "Failed to retrive item[9] data."), Handle(9, 7));
        Assert.Equal(new(SoxFoundNotice.Result.MonsterError, "Failed to retrive object[9] data."), Handle(8, 9));
        // Both ids are known, but without the fields for alert, box and colour there is nothing to
        // show.
        Assert.Equal(default, Handle(8, 7));
        // When no text is found the key itself is returned; class 0 has no seal and gives an empty
        // name.
        Assert.Equal(("", "PARAM_RARE_FIRST"), (SoxFoundNotice.SealName(0, null), SoxFoundNotice.SealName(4, null)));

        SoxFoundNotice.Read Handle(byte item, byte monster, params byte[] look) => SoxFoundNotice.Handle(
            Received.Of(SoxFoundNotice.Opcode, [3, 0, .. "Ann"u8, item, 0, 0, 0, monster, 0, 0, 0, .. look]), data,
            static key => key switch { "SN_KING" => "King", "PARAM_RARE_SECOND" => "Moon", _ => null });
    }

    /// <summary>
    /// The four bytes are a signed little-endian -2. A format is used only if it holds a single
    /// "%d" and no other percent sign; otherwise the built-in English sentence takes over.
    /// </summary>
    [Theory]
    [InlineData("%d here", "-2 here")]
    [InlineData("%s here", "Players Online: -2.")]
    [InlineData("%d of %d", "Players Online: -2.")]
    [InlineData("%d, 100%", "Players Online: -2.")]
    [InlineData(null, "Players Online: -2.")]
    public void PlayersAreCounted(string? format, string text) =>
        Assert.Equal(text, OnlinePlayers.Text(Received.Of(OnlinePlayers.Opcode, 0xFE, 0xFF, 0xFF, 0xFF), _ => format));

    [Fact]
    public void RaysClose()
    {
        // The pictures run backwards, from 20 at the start to 0 at 20. Earlier times are held at
        // the first picture, and later ones give -1 for none.
        Assert.Equal((20, 20, 0, -1, -1), (PickupEffect.PictureAt(-5), PickupEffect.PictureAt(0), PickupEffect.PictureAt(20), PickupEffect.PictureAt(21), PickupEffect.PictureAt(99)));
        Assert.False(PickupEffect.TryRead(Received.Of(PickupEffect.Opcode, 0, 0, 0, 0), out _));
    }

    [Fact]
    public void EventsWhisper()
    {
        // Only the first bar separates, so the arguments keep theirs.
        Assert.Equal(("A", "5|6"), EventMessage.Split("A|5|6"));
        Assert.Equal("Cannot enter Battle Arena while your character is under level 40.", EventMessage.Text("BA_LEVEL_LIMIT_ERROR", "40", static _ => null, out var green));
        Assert.True(green);
        // An unknown code gives nothing, even though the lookup would return a text.
        Assert.Null(EventMessage.Text("OTHER", "", static key => key, out _));
        Assert.True(EventMessage.IsSoundName("snd_a-1.b") && !EventMessage.IsSoundName("a/b") && !EventMessage.IsSoundName(""));
    }

    [Fact]
    public void OldLinksLeadNowhere()
    {
        var links = new ItemLinkRing();
        // 0 is the id for no link, which is also why looking it up at the end finds nothing.
        Assert.Equal(0, links.Add(null, ""));
        var (item, first) = (new ZyrItem(), links.Add(new()));
        Assert.NotNull(links.Find(first));
        var last = 0;
        // One full round of additions reuses the first link's place. Its old id must then find
        // nothing, not the item that replaced it.
        for (var i = 0; i < ItemLinkRing.Capacity; i++)
            last = links.Add(item, "there");
        Assert.Null(links.Find(first));
        Assert.Equal((item, "there"), (links.Find(last), links.FindUrl(last)));
        links.Clear();
        Assert.Null(links.Find(last));
        Assert.Null(links.Find(0));
    }
}
