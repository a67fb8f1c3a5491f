/*
 * Takes Possessions before and after, and reads the lines that Since makes of the difference. Have
 * builds a snapshot from gold, a quest book and a bag, Hunt makes a quest with one task, and Said
 * compares with the snapshot taken first. The functions given to Since turn ids into names, so I3
 * is the potion, I4 the sword and Q7 the first quest.
 */
namespace ZyrMobile.Tests.Core.Net;

/// <summary>What the player reads after a lost line.</summary>
public sealed class PossessionsTests
{
    static readonly RefObject potion = new() { Id = 3, Type = new(0, 0, 3, 3, 1, 1) }, sword = new() { Id = 4, Type = new(0, 0, 3, 1, 6, 2) };

    [Fact]
    public void TellsWhatBecameOfThingsMeanwhile()
    {
        var book = new QuestBook();
        book.Apply(new(QuestUpdate.Added, 7, Hunt(2)));
        // The same book is changed further down, so this snapshot has to note the quests now, or
        // later steps would find no news in them. It holds 7 potions in two stacks and one sword.
        var before = Have(100, book, (13, potion, 5), (14, potion, 2), (15, sword, 1));
        // Sorting the bag changes nothing.
        Assert.Empty(Said(Have(100, book, (13, sword, 1), (14, potion, 7))));
        // The sword now at +2 is told in one line, with no loss of the old one.
        Assert.Equal(["I4 (+2)", "-1 I3"], Said(Have(100, book, 2, (13, sword, 1), (14, potion, 6))));

        // An outfit that he has put on is still his.
        var dressed = new Inventory(new() { Gold = 100 });
        (dressed.Slots[14], dressed.Avatars[0]) = (new() { Ref = potion, RefItemId = potion.Id, Stack = 7 }, new() { Ref = sword, RefItemId = sword.Id, Stack = 1 });
        Assert.Empty(Said(new(1, dressed, book)));

        // His pet went on with the hunt.
        book.Apply(new(QuestUpdate.Changed, 7, Hunt(3)));
        Assert.Equal(["Wolves: 3 of 3"], Said(Have(100, book, (13, potion, 7), (15, sword, 1))));

        book.Apply(new(QuestUpdate.Finished, 7, null));
        book.Apply(new(QuestUpdate.Added, 8, Hunt(1, quest: 8)));
        // Quests come first, then gold, losses and gains: gold goes from 100 to 70, potions from 7
        // to 1, swords from 1 to 2.
        Assert.Equal(["Quest done: Q7", "New quest: Q8", "Wolves: 1 of 3", "Gold -30", "-6 I3", "1 I4"], Said(Have(70, book, (13, potion, 1), (14, sword, 1), (15, sword, 1))));

        IEnumerable<string> Said(Possessions now) => now.Since(before, "Gold", static item => $"I{item}", static quest => $"Q{quest}", static _ => "Wolves: %d of 3");
    }

    static QuestProgress Hunt(uint fallen, uint quest = 7)
    {
        var hunt = new QuestProgress { RefQuestId = quest, Flags = QuestProgress.FlagTasks };
        hunt.SetTask(new(1, 1, "WOLVES", [fallen]));
        return hunt;
    }

    static Possessions Have(ulong gold, QuestBook book, params (byte Slot, RefObject Kind, ushort Stack)[] things) => Have(gold, book, 0, things);

    /// <summary>
    /// Only swords take the plus; potions stay at 0.
    /// </summary>
    static Possessions Have(ulong gold, QuestBook book, byte plus, params (byte Slot, RefObject Kind, ushort Stack)[] things)
    {
        var bag = new Inventory(new() { Gold = gold });
        foreach (var (slot, kind, stack) in things)
            bag.Slots[slot] = new() { Ref = kind, RefItemId = kind.Id, Stack = stack, Plus = kind == sword ? plus : (byte)0 };
        return new(1, bag, book);
    }
}
