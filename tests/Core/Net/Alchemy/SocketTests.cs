using static ZyrMobile.Tests.Core.Net.Alchemy.Workshop;

namespace ZyrMobile.Tests.Core.Net.Alchemy;

public sealed class SocketTests
{
    readonly List<string> told = [];
    int cursor = -1;
    Action<bool>? answer;

    [Fact]
    public void AHoleIsPunchedFilledAndEmptied()
    {
        var bag = Bag(Item(Sword), Item(SocketStone), Item(Puncher), Item(Remover));
        var flow = Flow(bag);
        Assert.True(flow.Drop(bag.Get(13), 13, -1));
        flow.MakeButton();
        Assert.Equal(174, cursor);
        flow.SocketTapped(1);
        Pass(flow, 0.3f);
        Assert.Empty(told);
        Pass(flow, 0.3f);
        flow.SocketTapped(2); // one at a time
        Assert.Equal(["3 8 13 1"], told);
        Answer(flow, bag, SocketProtocol.ActionPunch, new ItemBinding(ItemBinding.Socket, 1, 0, 0));
        Answer(flow, bag, SocketProtocol.ActionPunch, new ItemBinding(ItemBinding.Socket, 1, 0, 0)); // comes again
        Assert.Equal([false, true, false], flow.Sockets.Select(static socket => socket.Punched));

        told.Clear();
        Assert.True(flow.Drop(bag.Get(14), 14, 1));
        answer!(true);
        Assert.Equal(["2 9 13 14 1"], told);
        Answer(flow, bag, SocketProtocol.ActionInsert, new ItemBinding(ItemBinding.Socket, 1, 77, SocketStone));
        Assert.Equal(("GEM 4", (ushort)77), (told[^1], flow.Sockets[1].Skill));
        Assert.False(flow.Drop(bag.Get(14), 14, 0)); // not the same stone twice
        Assert.Equal("33 6C0C", told[^1]);

        flow.RemoveButton();
        flow.SocketTapped(1);
        answer!(true);
        Pass(flow, 0.6f);
        Answer(flow, bag, SocketProtocol.ActionRemove, new ItemBinding(ItemBinding.Socket, 1, 0, 0));
        Assert.Equal(["4 10 13 1", "GEM ", "gone 77"], told[^3..]);
    }

    [Fact]
    public void NothingStaysStuck()
    {
        var bag = Bag(Item(Sword), Item(Puncher));
        var flow = Flow(bag);

        // The page is left before the request has gone out.
        flow.Drop(bag.Get(13), 13, -1);
        flow.MakeButton();
        flow.SocketTapped(0);
        flow.Leave();
        flow.Show();
        flow.Drop(bag.Get(13), 13, -1);
        Assert.True(flow.MakeEnabled);

        // The server stays silent.
        flow.MakeButton();
        flow.SocketTapped(0);
        Pass(flow, 0.6f);
        Assert.False(flow.MakeEnabled);
        flow.GiveUp();
        Assert.True(flow.MakeEnabled);
        told.Clear();

        // Escape ends the picking.
        flow.MakeButton();
        cursor = -1;
        flow.Tick(0);
        Assert.Equal(AlchemySocketFlow.Mode.Idle, flow.State);

        // The sword is moved to another place while it lies on the page.
        (bag.Slots[20], _) = (bag.Slots[13], bag.Slots.Remove(13));
        flow.BagChanged();
        Assert.Null(flow.Equipment);
        Assert.Empty(told);
    }

    [Fact]
    public void ItemsOfLowDegreeTakeNone()
    {
        var flow = Flow(Bag());
        flow.MinimumDegree = static () => 3;
        Assert.False(flow.Drop(Item(Sword), 13, -1));
        Assert.False(flow.Drop(Item(Elixir), 13, -1));
        Assert.Equal(["level", "33 6C13"], told);
    }

    AlchemySocketFlow Flow(Inventory bag) => new(bag, Game)
    {
        Send = packet => told.Add(string.Join(' ', packet.GetBytes())),
        Refused = (type, code) => told.Add($"{type} {code:X}"),
        Line = told.Add,
        GameLine = _ => told.Add("level"),
        Ask = (_, answered) => answer = answered,
        Text = static _ => "%s %d",
        MinimumDegree = static () => 2,
        SkillLevel = static _ => 4,
        SkillGone = skill => told.Add($"gone {skill}"),
        Params = Params,
        SocketCount = static _ => 2,
        CursorMode = () => cursor,
        SetCursor = id => cursor = id,
    };

    static void Answer(AlchemySocketFlow flow, Inventory bag, byte action, ItemBinding hole)
    {
        var changed = Item(Sword);
        changed.Bindings.Add(hole);
        bag.Slots[13] = changed;
        flow.BagChanged();
        flow.OnAnswer(new() { Result = 1, Action = action, Slot = 13, Item = changed });
    }

    static void Pass(AlchemySocketFlow flow, float seconds) => flow.Tick(seconds);
}
