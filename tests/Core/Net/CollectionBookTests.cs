namespace ZyrMobile.Tests.Core.Net;

public sealed class CollectionBookTests
{
    static readonly CollectionBook Book = Load();

    static CollectionBook Load() => CollectionBook.Load(
        ["\uFEFF1\t9\tWOODS\tx\tNAME\tDESC\t5000", "1\t2\tLAKE\tx\tN2\tD2\t3", "1\t9\tTWICE\tx\tN\tD\t1", "0\t3\tOUT\tx\tN\tD\t1", "1\t4\tSHORT\tx\tN\tD"],
        [
            "1\tTREE\tx\tx\t9\t33\tSTORY\tp.ddj", "1\tLEAF\tx\tx\t9\t1\tSTORY\tp.ddj", "1\tNONE\tx\tx\t9\t0\tSTORY\tp.ddj",
            "1\tLOST\tx\tx\t9\t2\tSTORY\tp.ddj",
        ], static code => code switch { "TREE" => 70, "LEAF" => 71, _ => 0 });

    [Fact]
    public void TablesGiveThemesAndTheirItemsInOrder()
    {
        Assert.Equal([new(2, "LAKE", "N2", "D2", 3), new(9, "WOODS", "NAME", "DESC", 4096)], Book.Themes);
        Assert.Equal(["LEAF", "LOST", "TREE"], Book.ItemsOf(9).Select(static item => item.CodeName));
        Assert.Equal(33u, Book.ByRefId(70)?.Index);
        Assert.Null(Book.ByRefId(0));
        Assert.Null(Book.Theme(3));
    }

    [Fact]
    public void RegistrationsAreBitsOfEachThemesWords()
    {
        var book = Load();
        book.SetState([(9, 5, 0b10), (2, 0, 1), (9, 1, 1)]);
        Assert.Equal([false, true, true, false, false], new uint[] { 1, 2, 33, 34, 65 }.Select(index => book.IsRegistered(9, index)));
        Assert.Equal(2, book.RegisteredCount(9));
        Assert.False(book.IsRegistered(9, 0) || book.IsRegistered(1, 1));

        // What the server confirms shows, also beyond the words that came with the character.
        book.SetState([(9, 0, 1)]);
        Assert.True(book.Register(9, 33));
        Assert.True(book.Register(2, 40));
        Assert.True(book.IsRegistered(9, 1) && book.IsRegistered(9, 33) && book.IsRegistered(2, 40));
        Assert.False(book.Register(9, 0) || book.Register(9, uint.MaxValue));

        book.SetState(Enumerable.Repeat((2u, 0u, 1u), 300).Append((9u, 0u, 1u)));
        Assert.True(book.IsRegistered(2, 255 * 32 + 1) && book.IsRegistered(9, 1));
        Assert.False(book.IsRegistered(2, 256 * 32 + 1));
        book.SetState(null);
        Assert.Equal(0, book.RegisteredCount(9));
    }

    [Fact]
    public void AnItemIsScrolledIntoTheLowerRow()
    {
        Assert.Equal([0, 0, 1, 1, 2], new[] { 0, 8, 9, 12, 13 }.Select(CollectionBook.ItemScrollRange));
        Assert.Equal([0, 0, 1, 1, 2], new uint[] { 1, 8, 9, 12, 13 }.Select(CollectionBook.ScrollRowFor));
        Assert.Equal((0, 2), (CollectionBook.ThemeScrollRange(7, 7), CollectionBook.ThemeScrollRange(9, 7)));
    }
}
