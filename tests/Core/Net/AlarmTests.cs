/*
 * Checks the alarm icons, their glow and guide pages, and the server event packets that drive
 * them. A notice is turned by TryRead into a list of steps for the window and icon, while mission
 * packets go to ServerEventMissions, which reports new missions in one list and ended ones in
 * another. The lists are fields handed in by the test, and the mission test reads what has piled
 * up in them over several calls.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

/// <summary>Icons that call the player to something, and the server's events behind them.</summary>
public sealed class AlarmTests
{
    readonly List<ServerEventAction> steps = [];
    readonly ServerEventMissions missions = new();
    readonly List<ServerEventMission> added = [];
    readonly List<uint> removed = [];

    [Fact]
    public void IconsStandInRowsFromTheRight()
    {
        // Four icons fill a row, 42 apart to the left, and the next row is 44 lower. Index 3 gives
        // -42 * 4 = -168, index 4 starts again at -42, and a negative index is placed like 0.
        Assert.Equal([(-42, 0), (-42, 0), (-168, 0), (-42, 44)], new[] { -2, 0, 3, 4 }.Select(static index =>
        {
            AlarmGuideLayout.Place(index, out var x, out var y);
            return (x, y);
        }));
        // The ids asked for here sit at the edges of known ranges; one past 41, 31114 and 59999 is
        // unknown.
        Assert.All([41, 31114, 59000, 59999], static id => Assert.True(AlarmGuideIds.IsKnown(id)));
        Assert.All([42, 31115, 60000], static id => Assert.False(AlarmGuideIds.IsKnown(id)));
    }

    [Fact]
    public void AGlowComesAndGoes()
    {
        var blink = DecorationBlink.Start;
        var seen = new List<int>();
        for (var i = 0; i < 12; i++)
        {
            blink.Step(100, DecorationBlink.AlarmPeriodMs);
            seen.Add(blink.Alpha);
        }
        // Alpha moves by 51 each 100 ms, up to 255 and down again, and stays at 0 for one extra
        // step before it rises.
        Assert.Equal([51, 102, 153, 204, 255, 204, 153, 102, 51, 0, 0, 51], seen);
    }

    [Fact]
    public void TheNewestPageOfTheGuideIsTheHighestBit()
    {
        Assert.Equal((0, 4, 64), (EventGuideAlarm.PageOf(0), EventGuideAlarm.PageOf(0b1001), EventGuideAlarm.PageOf(1ul << 63)));
        Assert.True(EventGuideAlarm.PageUnlocked(0b1001, 4) && EventGuideAlarm.PageUnlocked(1ul << 63, 64));
        // Page 65 needs its own check, since C# takes a ulong shift count modulo 64 and would test
        // the bit of page 1.
        Assert.False(EventGuideAlarm.PageUnlocked(0b1001, 2) || EventGuideAlarm.PageUnlocked(ulong.MaxValue, 65));
    }

    /// <summary>
    /// The notice starts with its type. In types 1 and 2 a mask tells which numbers follow, 1 for
    /// the value and 2 for the maximum. The third row reads as type 2, mask 3, one event, id 9,
    /// value 5, maximum 7.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 1, 9, 0, 0, 0, 2, 2, 0, 65, 66, 3, 5, 0, 0, 0, 7, 0, 0, 0 }, "Open 9 5/7")]
    [InlineData(new byte[] { 1, 9, 0, 0, 0, 0, 1, 5, 0, 0, 0 }, "Value 9 5/0")]
    [InlineData(new byte[] { 2, 3, 1, 0, 0, 0, 9, 0, 0, 0, 5, 0, 0, 0, 7, 0, 0, 0 }, "ShowIcon 9 0/0, Open 9 5/7")]
    [InlineData(new byte[] { 2, 1, 1, 0, 0, 0, 9, 0, 0, 0, 5, 0, 0, 0 }, "Value 9 5/0")]
    [InlineData(new byte[] { 3, 9, 0, 0, 0, 2, 7, 0, 0, 0 }, "Open 9 0/7")]
    [InlineData(new byte[] { 5, 9, 0, 0, 0, 1, 7, 0, 0, 0 }, "Open 9 0/7, StartMessage 9 0/0")]
    [InlineData(new byte[] { 6, 9, 0, 0, 0 }, "CloseWindow 9 0/0, HideIcon 9 0/0, EndMessage 9 0/0")]
    [InlineData(new byte[] { 4 }, "")]
    public void EventsAskForSteps(byte[] notice, string expected)
    {
        Assert.True(ServerEventProtocol.TryRead(Of(notice), steps, out var type));
        Assert.Equal((notice[0], expected), (type, string.Join(", ", steps.Select(static step => $"{step.Step} {step.EventId} {step.Value}/{step.Max}"))));
        if (notice.Length == 1)
            return;
        Assert.False(ServerEventProtocol.TryRead(Of(notice[..^1]), steps, out _));
        // A failed read may leave icons already asked for, but nothing of the call before, so
        // TryRead has to empty the list first.
        Assert.All(steps, static step => Assert.Equal(ServerEventStep.ShowIcon, step.Step));
    }

    [Fact]
    public void ListsAreCappedAndGaugesStayInTheirFrame()
    {
        // Two steps for each of 300 events would make 600, and 512 are kept.
        var list = ServerEventProtocol.BuildList(3, [.. Enumerable.Range(0, 300).Select(static id => ((uint)id, 1u, 2u))]);
        list.Lock();
        Assert.True(ServerEventProtocol.TryRead(list, steps, out _));
        Assert.Equal(512, steps.Count);
        // A maximum of 0 gives an empty gauge instead of a division by zero. The bar stops at
        // full, while the text shows the true 12/10.
        Assert.Equal((0, 1, "12/10"), (ServerEventProtocol.Fill(5, 0), ServerEventProtocol.Fill(12, 10), ServerEventProtocol.Count(12, 10)));
    }

    [Fact]
    public void MissionsRunUntilTheServerEndsThem()
    {
        Assert.True(missions.Apply(Running(7, 90, 75, 0.5f, 0), added, removed));
        // The key is already running, so the packet is accepted but adds no second mission.
        Assert.True(missions.Apply(Running(7, 20, 10, 0, 0), added, removed));
        var mission = Assert.Single(added);
        // The 75,500 is the time left in milliseconds, cut to whole seconds. This mission of 90
        // seconds shows minutes too, while the one of 50 below shows the same time as bare
        // seconds. Without a lookup the name stays a key, and a bonus of 0 gets no line.
        Assert.Equal("SN_SERVER_EVENT_MISSION_3\n\nExperience 50%\n\nRemaining time 1Minute 15Second", ServerEventMissions.Tooltip(mission, 75_500, null));

        Assert.True(missions.Apply(Running(8, 50, 50, 3, 0.29f), added, removed));
        Assert.Equal("Fair\n\nExperience 300%\nSkill Experience Point 29%\n\nRemaining time 75Second",
            ServerEventMissions.Tooltip(added[1], 75_500, static key => key.StartsWith("SN_", StringComparison.Ordinal) ? "Fair" : ""));

        // The end is sent twice: both packets are accepted, but the key is reported as removed
        // once.
        for (var i = 0; i < 2; i++)
            Assert.True(missions.Apply(Of(8, 3, 0, 0, 0, 7, 0, 0, 0), added, removed));
        Assert.Equal([7u], removed);
        Assert.Equal([8u], missions.Keys);
    }

    static Packet Running(uint key, uint total, uint left, float exp, float skill) => Of(
        [7, 1, 0, 0, 0, 3, 0, 0, 0, .. BitConverter.GetBytes(key), 1, .. BitConverter.GetBytes(total), .. BitConverter.GetBytes(exp), .. BitConverter.GetBytes(skill), .. BitConverter.GetBytes(left)]);

    static Packet Of(params byte[] body) => Received.Of(ServerEventProtocol.Update, body);
}
