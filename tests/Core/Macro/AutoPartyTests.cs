using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Macro;

public sealed class AutoPartyTests
{
    const int TopLevel = 120;
    const byte NoModes = 0;

    readonly MacroAutoPartySettings tab = new();
    readonly MacroAutoPartyView view = new() { On = true, InGame = true, DefaultTitles = { [0] = "Hunt", [1] = "Quest" } };
    readonly MacroAutoPartyRunner runner = new();
    readonly List<Packet> sent = [];

    /// <summary>What the bot sends in these seconds, and when.</summary>
    List<(int Second, ushort Opcode)> Run(int from, int to)
    {
        var all = new List<(int, ushort)>();
        for (var second = from; second < to; second++)
        {
            var before = sent.Count;
            runner.Update(tab, TopLevel, view, second, sent.Add);
            all.AddRange(sent.Skip(before).Select(packet => (second, packet.Opcode)));
        }
        return all;
    }

    void JoinParty(int members, byte settings, bool lead)
    {
        (view.Party, view.IAmMaster) = (new() { Settings = settings, LeaderId = lead ? 1u : 2 }, lead);
        view.Party.Members.AddRange(Enumerable.Range(1, members).Select(static i => new PartyMember { Id = (uint)i, Name = $"Member{i}" }));
    }

    [Fact]
    public void SettingsComeBackAsTheyWereSaved()
    {
        var settings = new MacroAutoPartySettings { Objective = 2, Title = "Öre & \"more\"", MinLevel = 7, MaxLevel = 90, Leader = "Wren", AcceptFormList = true, ItemShare = false };
        Assert.Equal(MacroAutoPartySettings.AddResult.Added, settings.AddName("Wren"));
        Assert.Equal(MacroAutoPartySettings.AddResult.Duplicate, settings.AddName("wren"));
        var json = settings.ToJson();
        Assert.StartsWith("""{"objective":2,""", json, StringComparison.Ordinal);
        Assert.EndsWith("\"acceptForm\":0,\"acceptFormList\":1,\"exp\":1,\"item\":0,\"anyone\":1}", json, StringComparison.Ordinal);
        Assert.Equal(json, MacroAutoPartySettings.Parse(json).ToJson());

        var names = string.Join(',', Enumerable.Range(0, 40).Select(static i => $"\"N{i}\""));
        var odd = MacroAutoPartySettings.Parse($$"""{"objective":9,"title":5,"min":130,"max":0,"exp":false,"force":2,"leader":"n1","names":[7,"",{{names}}]}""");
        Assert.Equal((0, "", true, true, MacroAutoParty.MaxNames), (odd.Objective, odd.Title, odd.ExpShare, odd.ForceSettings, odd.Names.Count));
        Assert.Equal(MacroAutoPartySettings.AddResult.Full, odd.AddName("One more"));
        odd.Normalize(TopLevel);
        Assert.Equal((1, TopLevel, "N1"), (odd.MinLevel, odd.MaxLevel, odd.Leader));
        Assert.True(odd.RemoveName(1));
        Assert.Equal("", odd.Leader);
        Assert.Equal(MacroAutoPartySettings.Parse(null).ToJson(), MacroAutoPartySettings.Parse("[1]").ToJson());
    }

    [Theory]
    [InlineData("07", "7")]
    [InlineData("12a", "12")]
    [InlineData("a12", "")]
    [InlineData("0", "1")]
    [InlineData("999", "120")]
    [InlineData("0000000000000000001", "120")]
    public void TypedLevelsStayWithinTheServers(string typed, string kept) => Assert.Equal(kept, MacroAutoParty.ClampLevelText(typed, TopLevel));

    [Fact]
    public void TheEntryOnTheBoardFollowsTheSettings()
    {
        tab.AutoReform = true;
        // Nobody answers: it tries again.
        Assert.Equal([(0, PartyProtocol.MatchRegisterRequest), (10, PartyProtocol.MatchRegisterRequest)], Run(0, 12));
        Assert.Equal([0, 0, 0, 0, 0, 0, 0, 0, 7, 0, 1, TopLevel, 4, 0, .. "Hunt"u8], sent[0].GetBytes());

        view.MatchingId = 77;
        tab.Title = "First";
        Assert.Empty(Run(12, 13));
        tab.Title = new('x', 100);
        Assert.Equal([(15, PartyProtocol.MatchModifyRequest)], Run(13, 20));
        Assert.Equal([77, 0, 0, 0], sent[^1].GetBytes()[..4]);
        Assert.Equal(114, sent[^1].GetBytes().Length);

        tab.AutoReform = false;
        Assert.Equal([(20, PartyProtocol.MatchDeleteRequest)], Run(20, 23));
        (tab.AutoReform, view.MatchingId) = (true, 0);
        Assert.Equal([(23, PartyProtocol.MatchRegisterRequest)], Run(23, 25));

        // In somebody else's party the entry is his.
        view.MatchingId = 78;
        JoinParty(2, NoModes, lead: false);
        tab.AutoReform = false;
        Assert.Empty(Run(25, 27));
    }

    [Fact]
    public void PlayersInSightAreInvitedOneAfterTheOther()
    {
        view.Players.AddRange([new(10, "Ash"), new(11, "Birch"), new(12, "Member2")]);
        tab.InviteList = true;
        tab.AddName("BIRCH");
        Assert.Equal([(0, PartyProtocol.CreateRequest), (30, PartyProtocol.CreateRequest)], Run(0, 32));
        Assert.Equal([11, 0, 0, 0, 7], sent[0].GetBytes());

        tab.InviteAnyone = true;
        JoinParty(2, PartyProtocol.ExpShared | PartyProtocol.AnyoneInvites, lead: false);
        Assert.Equal([(40, PartyProtocol.InviteRequest), (60, PartyProtocol.InviteRequest)], Run(40, 62));
        Assert.Equal([10, 0, 0, 0], sent[2].GetBytes());
        JoinParty(2, PartyProtocol.ExpShared, lead: false);
        Assert.Empty(Run(100, 110));
        JoinParty(8, PartyProtocol.ExpShared, lead: true);
        Assert.Empty(Run(110, 120));
        // Without shared experience four are a whole party.
        JoinParty(4, NoModes, lead: true);
        Assert.Empty(Run(120, 130));
    }

    [Fact]
    public void OnlyWantedPartiesAreJoinedAndKept()
    {
        view.Players.Add(new(10, "Ash"));
        tab.AddName("Ash");
        bool Accepts(uint inviter, byte modes) => runner.ShouldAccept(tab, TopLevel, view, 0, sent.Add, inviter, modes);
        bool LetsIn(string name) => runner.ShouldAcceptJoin(tab, TopLevel, view, 0, sent.Add, name);

        Assert.False(Accepts(10, 7) || LetsIn("Ash"));
        tab.AcceptInviteList = tab.AcceptFormList = true;
        Assert.True(Accepts(10, 7) && !Accepts(99, 7) && LetsIn("ash") && !LetsIn("Birch"));
        tab.AcceptInvite = tab.AcceptForm = tab.ForceSettings = true;
        tab.ItemShare = false;
        Assert.True(Accepts(99, PartyProtocol.ExpShared) && !Accepts(99, 7) && LetsIn("Birch"));
        view.On = false;
        Assert.False(Accepts(99, PartyProtocol.ExpShared) || LetsIn("Birch"));

        view.On = tab.LeaveIfLeaderNot = true;
        tab.Leader = "Ash";
        JoinParty(3, 7, lead: false);
        Assert.Equal([(0, PartyProtocol.LeaveRequest), (5, PartyProtocol.LeaveRequest)], Run(0, 8));
        view.Party!.Leader!.Name = "ASH";
        Assert.Empty(Run(10, 20));
    }
}
